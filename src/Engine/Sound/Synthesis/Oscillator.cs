using System.Text.Json;

namespace Engine;

/// <summary>The waveforms that sounds are made of.</summary>
enum Wave { Sine, Triangle, Saw, Square, Noise, Pluck, Bell }

/// <summary>The settings of a layer for its waveform.</summary>
sealed class WaveRecipe(JsonElement json)
{
    public Wave Wave { get; } = Enum.Parse<Wave>(json.GetProperty("wave").GetString()!, ignoreCase: true);

    /// <summary>Share of a cycle in which a square wave is high.</summary>
    public double Duty { get; } = json.Number("duty", absent: 0.5);

    /// <summary>Frequency of the tone that modulates a bell, as a multiple of the bell's own.</summary>
    public double Ratio { get; } = json.Number("ratio", absent: 2);

    /// <summary>Strength of a bell's modulation at the start.</summary>
    public double Index { get; } = json.Number("index", absent: 1);

    /// <summary>Seconds until a bell's modulation has faded.</summary>
    public double IndexDecay { get; } = json.Number("indexDecay", absent: 0.3);

    /// <summary>Seconds until a plucked string has faded.</summary>
    public double Ring { get; } = json.Number("ring", absent: 1);

    /// <summary>Brightness of a plucked string, from 0 to 1.</summary>
    public double Bright { get; } = json.Number("bright", absent: 0.5);
}

/// <summary>Creates a waveform sample by sample.</summary>
sealed class Oscillator(WaveRecipe recipe, SoundChance firstChance)
{
    // Two copies of a struct: only the second one changes with each random number.
    readonly SoundChance initialChance = firstChance;
    SoundChance chance = firstChance;
    PluckedString? plucked;
    double phase;

    public void Pluck(double hertz) => plucked = new(hertz, recipe.Ring, recipe.Bright, ref chance);

    /// <summary>Restarts the noise, so that it is the same in every round of a loop.</summary>
    public void BeginRound() => chance = initialChance;

    /// <summary>Returns the next sample.</summary>
    /// <param name="time">Seconds since the beginning of the sound or, in a loop, of the current round.</param>
    /// <param name="step">Cycles of the wave per sample.</param>
    public double Next(double time, double step)
    {
        // A triangle and a saw are shifted, so that they begin at 0 like a sine.
        double x = recipe.Wave switch
        {
            Wave.Sine => Math.Sin(2 * Math.PI * phase),
            Wave.Triangle => 1 - 4 * Math.Abs(Wrap(phase + 0.25) - 0.5),
            Wave.Saw => Saw(Wrap(phase + 0.5), step),
            Wave.Square => Square(step),
            Wave.Noise => chance.Draw(),
            Wave.Bell => Bell(time),
            _ => plucked!.Next(),
        };
        phase += step;
        // A bell's modulation has a frequency of its own. Restarting it with each cycle of the bell would be heard.
        if (phase >= 1 && recipe.Wave != Wave.Bell) phase -= 1;
        return x;
    }

    static double Wrap(double phase) => phase >= 1 ? phase - 1 : phase;

    static double Saw(double phase, double step) => 2 * phase - 1 - Edge(phase, step);

    double Square(double step)
    {
        double sinceFall = phase - recipe.Duty;
        if (sinceFall < 0) sinceFall += 1;
        double hard = phase < recipe.Duty ? 1 : -1;
        double smooth = hard + Edge(phase, step) - Edge(sinceFall, step);
        // Without this, the mean of the wave would not lie at 0.
        double mean = 2 * recipe.Duty - 1;
        return smooth - mean;
    }

    double Bell(double time)
    {
        double strength = recipe.Index * SoundEnvelope.Fall(time / recipe.IndexDecay);
        double modulation = strength * Math.Sin(2 * Math.PI * phase * recipe.Ratio);
        return Math.Sin(2 * Math.PI * phase + modulation);
    }

    /// <summary>
    /// Returns what to add to a wave near its jump from -1 to 1, which lies at phase 0, to make the jump smooth (PolyBLEP). A hard jump would add wrong tones.
    /// </summary>
    static double Edge(double phase, double step)
    {
        if (phase < step)
        {
            double samples = phase / step; // since the jump
            return 2 * samples - samples * samples - 1;
        }
        if (phase > 1 - step)
        {
            double samples = (phase - 1) / step; // negative, since the jump is still ahead
            return samples * samples + 2 * samples + 1;
        }
        return 0;
    }
}
