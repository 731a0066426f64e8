#pragma once

class Node;

// Whether sprites may come from variants of their atlases, such as smaller ones for weak devices. This game's
// atlases have no variants yet.
class VariantAtlasUtils {
public:
    VariantAtlasUtils() = delete;

    static void EnableVariant() { m_enableVariant = true; }
    static void DisableVariant() { m_enableVariant = false; }
    static bool IsVariantEnabled() { return m_enableVariant; }
    // Called for each new window. Without variants, its pictures are already the right ones.
    static void ReloadAtlasSprites(Node* object) { }

private:
    static inline bool m_enableVariant = false;
};
