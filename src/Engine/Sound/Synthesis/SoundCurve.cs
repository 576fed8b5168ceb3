using System.Text.Json;

namespace Engine;

/// <summary>A value that changes over time: linear between its points, or geometric for frequencies.</summary>
readonly struct SoundCurve
{
    readonly double[] times, values;
    readonly bool geometric;

    public SoundCurve(double value)
    {
        times = [0];
        values = [value];
        geometric = false;
    }

    /// <summary>Reads a list of points, each with its time in seconds and its value. A single number stands for a constant value.</summary>
    public SoundCurve(JsonElement json, bool geometric = false)
    {
        var points = json.ValueKind == JsonValueKind.Number ? [] : json.EnumerateArray().ToArray();
        times = points.Length == 0 ? [0] : [.. points.Select(p => p[0].GetDouble())];
        values = points.Length == 0 ? [json.GetDouble()] : [.. points.Select(p => p[1].GetDouble())];
        this.geometric = geometric;
    }

    public bool IsConstant => times.Length == 1;

    public double At(double time)
    {
        if (time <= times[0]) return values[0];
        for (int i = 1; i < times.Length; i++)
        {
            if (time >= times[i]) continue;
            double share = (time - times[i - 1]) / (times[i] - times[i - 1]);
            return geometric
                ? values[i - 1] * Math.Pow(values[i] / values[i - 1], share)
                : values[i - 1] + (values[i] - values[i - 1]) * share;
        }
        return values[^1];
    }
}
