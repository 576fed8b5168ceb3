using System.Text.Json;

namespace Engine;

/// <summary>The waves that all sounds are made of.</summary>
enum Wave { Sine, Triangle, Saw, Square, Noise, Pluck, Bell }

/// <summary>What a layer says about its wave.</summary>
sealed class WaveRecipe(JsonElement json)
{
    public Wave Wave { get; } = Enum.Parse<Wave>(json.GetProperty("wave").GetString()!, ignoreCase: true);
    public double Duty { get; } = json.Number("duty", 0.5);
    public double Ratio { get; } = json.Number("ratio", 2);
    public double Index { get; } = json.Number("index", 1);
    public double IndexDecay { get; } = json.Number("indexDecay", 0.3);
    public double Ring { get; } = json.Number("ring", 1);
    public double Bright { get; } = json.Number("bright", 0.5);
}

/// <summary>Gives one wave, sample by sample.</summary>
sealed class Oscillator(WaveRecipe recipe, SoundChance chance)
{
    readonly SoundChance first = chance;
    SoundChance chance = chance;
    PluckedString? plucked;
    double phase;

    public void Pluck(double hertz) => plucked = new(hertz, recipe.Ring, recipe.Bright, ref chance);

    /// <summary>Noise that loops begins each round alike.</summary>
    public void BeginRound() => chance = first;

    public double Next(double time, double step)
    {
        double x = recipe.Wave switch
        {
            Wave.Sine => Math.Sin(2 * Math.PI * phase),
            Wave.Triangle => 1 - 4 * Math.Abs(Wrap(phase + 0.25) - 0.5),
            Wave.Saw => Saw(Wrap(phase + 0.5), step),
            Wave.Square => Square(step),
            Wave.Noise => chance.Draw(),
            Wave.Bell =>
                Math.Sin(2 * Math.PI * phase + recipe.Index * SoundEnvelope.Fall(time / recipe.IndexDecay) * Math.Sin(2 * Math.PI * phase * recipe.Ratio)),
            _ => plucked!.Next(),
        };
        phase += step;
        if (phase >= 1 && recipe.Wave != Wave.Bell) phase -= 1;
        return x;
    }

    static double Wrap(double phase) => phase >= 1 ? phase - 1 : phase;

    static double Saw(double phase, double step) => 2 * phase - 1 - Edge(phase, step);

    double Square(double step)
    {
        double back = phase - recipe.Duty;
        if (back < 0) back += 1;
        return (phase < recipe.Duty ? 1 : -1) + Edge(phase, step) - Edge(back, step) - (2 * recipe.Duty - 1);
    }

    /// <summary>Rounds a jump off, so that it doesn't ring with tones that nobody played.</summary>
    static double Edge(double phase, double step)
    {
        if (phase < step)
        {
            double u = phase / step;
            return 2 * u - u * u - 1;
        }
        if (phase > 1 - step)
        {
            double u = (phase - 1) / step;
            return u * u + 2 * u + 1;
        }
        return 0;
    }
}
