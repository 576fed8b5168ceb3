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
        this.geometric = geometric;
        if (json.ValueKind == JsonValueKind.Number)
        {
            times = [0];
            values = [json.GetDouble()];
            return;
        }
        JsonElement[] points = [.. json.EnumerateArray()];
        if (points.Length == 0) throw new InvalidOperationException("a curve of a sound needs at least one point");
        times = [.. points.Select(point => point[0].GetDouble())];
        values = [.. points.Select(point => point[1].GetDouble())];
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
