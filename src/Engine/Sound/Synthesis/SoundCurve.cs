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
        if (time >= times[^1]) return values[^1];
        int next = 1;
        while (time >= times[next]) next++;
        double share = (time - times[next - 1]) / (times[next] - times[next - 1]);
        double from = values[next - 1], to = values[next];
        return geometric ? from * Math.Pow(to / from, share) : from + (to - from) * share;
    }
}
