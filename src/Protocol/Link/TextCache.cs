using System.Text;

namespace Protocol;

/// <summary>Caches short texts, so that keys, ids and codes are not created anew for every message.</summary>
sealed class TextCache
{
    const int kSlots = 2048;
    const int kMaxBytes = 40;

    readonly string?[] mTexts = new string?[kSlots];

    public string Get(ReadOnlySpan<byte> utf8)
    {
        if (utf8.Length == 0) return "";
        if (utf8.Length > kMaxBytes) return Encoding.UTF8.GetString(utf8);
        ref string? slot = ref mTexts[SlotOf(utf8)];
        if (slot is not null && Same(slot, utf8)) return slot;
        string text = Encoding.UTF8.GetString(utf8);
        slot = text;
        return text;
    }

    /// <summary>Chooses a slot by the FNV-1a hash of the bytes.</summary>
    static uint SlotOf(ReadOnlySpan<byte> utf8)
    {
        uint hash = 2166136261;
        foreach (byte b in utf8) hash = (hash ^ b) * 16777619;
        // Only the lower bits choose the slot, so the upper ones are mixed into them.
        return (hash ^ (hash >> 15)) & (kSlots - 1);
    }

    /// <summary>Whether the bytes spell the text. Always false for texts with characters beyond ASCII, which aren't reused.</summary>
    static bool Same(string text, ReadOnlySpan<byte> utf8)
    {
        if (text.Length != utf8.Length) return false;
        for (int i = 0; i < utf8.Length; i++)
            if (utf8[i] >= 0x80 || text[i] != utf8[i]) return false;
        return true;
    }
}
