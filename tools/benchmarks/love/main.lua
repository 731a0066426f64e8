-- The busy screen of BusyScreen.cpp, drawn by LÖVE: 300 moving pictures, 60 texts of which ten count up, and 40
-- tweens. Prints the average milliseconds of processor time for a frame.
local frames, warmUp = 200, 20
local pictures, texts, tweened = {}, {}, {}
local picture, quads, font

local function makePicture()
    local data = love.image.newImageData(128, 128)
    data:mapPixel(function(x, y)
        local distance = math.sqrt((x - 63.5) ^ 2 + (y - 63.5) ^ 2)
        return 1, 0.8, 0.3, math.max(0, math.min(1, 62 - distance))
    end)
    return love.graphics.newImage(data)
end

function love.load(arguments)
    picture = makePicture()
    local file = assert(io.open(arguments[1], "rb"))
    font = love.graphics.newFont(love.filesystem.newFileData(file:read("*a"), "font.ttf"), 40)
    for i = 0, 299 do
        pictures[i] = { x = i * 397 % 1080, y = i * 1013 % 2400 }
    end
    for i = 0, 59 do
        texts[i] = { text = love.graphics.newText(font, "Merge 12,345"), x = i % 4 * 270, y = math.floor(i / 4) * 160, count = 10000 + i }
    end
    for i = 0, 39 do
        tweened[i] = pictures[i * 7]
    end
end

local function update(time)
    for i = 0, 299 do
        local p = pictures[i]
        p.shownX = p.x + 40 * math.sin(time + i)
        p.shownY = p.y + 40 * math.cos(time + i)
        p.scale = 1
    end
    for i = 0, 39 do
        local share = time % 2
        share = share < 1 and share or 2 - share
        tweened[i].scale = 1 + 0.2 * (1 - (1 - share) ^ 2)
    end
    for i = 0, 9 do
        texts[i].count = texts[i].count + 1
        texts[i].text:set(tostring(texts[i].count))
    end
end

local function draw()
    love.graphics.clear(1, 0.97, 0.91)
    love.graphics.setColor(1, 1, 1)
    for i = 0, 299 do
        local p = pictures[i]
        love.graphics.draw(picture, p.shownX, p.shownY, 0, p.scale, p.scale, 64, 64)
    end
    love.graphics.setColor(0.42, 0.25, 0.11)
    for i = 0, 59 do
        love.graphics.draw(texts[i].text, texts[i].x, texts[i].y)
    end
end

function love.errorhandler(message)
    io.stderr:write(message, "\n")
end

function love.run()
    love.load(love.arg.parseGameArguments(arg))
    local start
    local frame = 0
    return function()
        love.event.pump()
        if frame == warmUp then
            start = os.clock()
        elseif frame == warmUp + frames then
            io.write(("%.4f\n"):format((os.clock() - start) * 1000 / frames))
            return 0
        end
        update(frame / 60)
        draw()
        love.graphics.present()
        frame = frame + 1
    end
end
