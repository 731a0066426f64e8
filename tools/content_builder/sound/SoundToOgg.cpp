#include "sound/Sound.h"

#include <algorithm>
#include <stdexcept>
#include <vorbis/vorbisenc.h>

namespace {
// Everything that the encoder needs, in the order in which it is made and taken down.
class Encoder {
public:
    explicit Encoder(float quality)
    {
        vorbis_info_init(&info);
        if (vorbis_encode_init_vbr(&info, 2, Sound::Rate, quality) != 0)
            throw std::runtime_error("the sound encoder cannot be started");
        vorbis_comment_init(&comment);
        vorbis_analysis_init(&state, &info);
        vorbis_block_init(&state, &block);
        ogg_stream_init(&stream, 1);
    }
    ~Encoder()
    {
        ogg_stream_clear(&stream);
        vorbis_block_clear(&block);
        vorbis_dsp_clear(&state);
        vorbis_comment_clear(&comment);
        vorbis_info_clear(&info);
    }

    std::string Encode(const Sound& sound)
    {
        ogg_packet packets[3];
        vorbis_analysis_headerout(&state, &comment, &packets[0], &packets[1], &packets[2]);
        for (ogg_packet& packet : packets)
            ogg_stream_packetin(&stream, &packet);
        WritePages(ogg_stream_flush);

        constexpr std::size_t Chunk = 4096;
        for (std::size_t done = 0; done < sound.left.size(); done += Chunk) {
            const std::size_t count = std::min(Chunk, sound.left.size() - done);
            float** buffer = vorbis_analysis_buffer(&state, static_cast<int>(count));
            std::copy_n(&sound.left[done], count, buffer[0]);
            std::copy_n(&sound.right[done], count, buffer[1]);
            Finish(static_cast<int>(count));
        }
        Finish(0);
        return std::move(bytes);
    }

private:
    // Hands over that many samples; none ends the sound.
    void Finish(int count)
    {
        vorbis_analysis_wrote(&state, count);
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&state, &packet);)
                ogg_stream_packetin(&stream, &packet);
            WritePages(ogg_stream_pageout);
        }
    }
    void WritePages(int (*next)(ogg_stream_state*, ogg_page*))
    {
        for (ogg_page page; next(&stream, &page);) {
            bytes.append(
                reinterpret_cast<const char*>(page.header), static_cast<std::size_t>(page.header_len));
            bytes.append(reinterpret_cast<const char*>(page.body), static_cast<std::size_t>(page.body_len));
        }
    }

    vorbis_info info;
    vorbis_comment comment;
    vorbis_dsp_state state;
    vorbis_block block;
    ogg_stream_state stream;
    std::string bytes;
};
}

std::string Sound::ToOgg(float quality) const
{
    return Encoder(quality).Encode(*this);
}
