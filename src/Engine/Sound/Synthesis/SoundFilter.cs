using System.Text.Json;

namespace Engine;

/// <summary>A low-pass, band-pass or high-pass filter (state-variable filter).</summary>
struct SoundFilter
{
    enum Kind { Low, Band, High }

    readonly Kind kind;
    readonly SoundCurve cut;
    readonly double damping;
    bool tuned;
    double a1, a2, a3, first, second;

    public SoundFilter(JsonElement json)
    {
        kind = Enum.Parse<Kind>(json[0].GetString()!, ignoreCase: true);
        cut = new(json[1], geometric: true);
        damping = 1 / (json.GetArrayLength() > 2 ? json[2].GetDouble() : 0.7);
    }

    public void Tune(double time)
    {
        if (tuned && cut.IsConstant) return;
        tuned = true;
        double w = Math.Tan(Math.PI * Math.Min(cut.At(time), 20000) / SoundClip.Rate);
        a1 = 1 / (1 + w * (w + damping));
        a2 = w * a1;
        a3 = w * a2;
    }

    public double Pass(double x)
    {
        double rest = x - second;
        double band = a1 * first + a2 * rest;
        double low = second + a2 * first + a3 * rest;
        first = 2 * band - first;
        second = 2 * low - second;
        return kind switch { Kind.Low => low, Kind.Band => damping * band, _ => x - damping * band - low };
    }
}
