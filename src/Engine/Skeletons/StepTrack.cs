using System.Text.Json;

namespace Engine;

/// <summary>Keys of a value that changes in steps: a part or a tint.</summary>
sealed class StepTrack<T>
{
    readonly float[] mTimes;
    readonly T[] mValues;

    internal StepTrack(JsonElement keys, Func<string, T> read)
    {
        mTimes = [.. keys.EnumerateArray().Select(k => k[0].GetSingle())];
        mValues = [.. keys.EnumerateArray().Select(k => read(k[1].GetString() ?? ""))];
    }

    internal IReadOnlyList<T> Values => mValues;

    internal T At(float time)
    {
        int i = 0;
        while (i + 1 < mTimes.Length && mTimes[i + 1] <= time) i++;
        return mValues[i];
    }
}
