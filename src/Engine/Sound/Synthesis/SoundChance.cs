namespace Engine;

/// <summary>Random numbers that are the same on every machine.</summary>
struct SoundChance(string seed)
{
    uint state = Hash(seed);

    static uint Hash(string text)
    {
        uint hash = 2166136261;
        foreach (char c in text) hash = (hash ^ c) * 16777619;
        return hash == 0 ? 1 : hash;
    }

    /// <summary>Returns a random number from -1 to 1.</summary>
    public double Draw()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return state / 4294967296.0 * 2 - 1;
    }
}
