namespace Engine;

/// <summary>Random numbers that are the same on every machine.</summary>
struct SoundChance(string seed)
{
    /// <summary>Number of values that <see cref="state"/> can have.</summary>
    const double kStates = 4294967296;

    uint state = Hash(seed);

    /// <summary>Returns the FNV-1a hash of a text, but never 0: from that state, <see cref="Draw"/> would never reach another.</summary>
    static uint Hash(string text)
    {
        const uint kHashStart = 2166136261, kHashPrime = 16777619;
        uint hash = kHashStart;
        foreach (char c in text) hash = (hash ^ c) * kHashPrime;
        return hash == 0 ? 1 : hash;
    }

    /// <summary>Returns a random number from -1 to 1.</summary>
    public double Draw()
    {
        // One step of a 32-bit xorshift generator.
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return state / kStates * 2 - 1;
    }
}
