using System.Text.Json;

namespace Engine;

/// <summary>A low-pass, band-pass or high-pass filter (state-variable filter with trapezoidal integration).</summary>
struct SoundFilter
{
    enum Kind { Low, Band, High }

    /// <summary>Highest cutoff frequency in Hz. The filter only works below half the sample rate.</summary>
    const double MaxCutoff = 20000;

    /// <summary>Resonance at which the filter amplifies no frequency.</summary>
    const double DefaultResonance = 0.7;

    readonly Kind kind;
    readonly SoundCurve cut;
    readonly double damping;
    bool tuned;

    /// <summary>Coefficients of the filter for the current cutoff frequency.</summary>
    double a1, a2, a3;

    /// <summary>States of the filter's two integrators, one for its band-pass and one for its low-pass output.</summary>
    double bandState, lowState;

    /// <param name="json">The kind, the cutoff frequency in Hz, which may change over time, and optionally the resonance.</param>
    public SoundFilter(JsonElement json)
    {
        kind = Enum.Parse<Kind>(json[0].GetString()!, ignoreCase: true);
        cut = new(json[1], geometric: true);
        double resonance = json.GetArrayLength() > 2 ? json[2].GetDouble() : DefaultResonance;
        damping = 1 / resonance;
    }

    /// <summary>Sets the filter to its cutoff frequency at this time, in seconds.</summary>
    public void Tune(double time)
    {
        if (tuned && cut.IsConstant) return;
        tuned = true;
        double cutoff = Math.Min(cut.At(time), MaxCutoff);
        double integratorGain = Math.Tan(Math.PI * cutoff / SoundClip.Rate);
        a1 = 1 / (1 + integratorGain * (integratorGain + damping));
        a2 = integratorGain * a1;
        a3 = integratorGain * a2;
    }

    /// <summary>Filters the next sample.</summary>
    public double Pass(double x)
    {
        double rest = x - lowState;
        double band = a1 * bandState + a2 * rest;
        double low = lowState + a2 * bandState + a3 * rest;
        bandState = 2 * band - bandState;
        lowState = 2 * low - lowState;
        return kind switch { Kind.Low => low, Kind.Band => damping * band, _ => x - damping * band - low };
    }
}
