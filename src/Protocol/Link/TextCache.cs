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
        uint hash = 2166136261;
        foreach (byte b in utf8) hash = (hash ^ b) * 16777619;
        ref string? slot = ref mTexts[(hash ^ (hash >> 15)) & (kSlots - 1)];
        if (slot is not null && Same(slot, utf8)) return slot;
        return slot = Encoding.UTF8.GetString(utf8);
    }

    static bool Same(string text, ReadOnlySpan<byte> utf8)
    {
        if (text.Length != utf8.Length) return false;
        for (int i = 0; i < utf8.Length; i++)
            if (utf8[i] >= 0x80 || text[i] != utf8[i]) return false;
        return true;
    }
}
