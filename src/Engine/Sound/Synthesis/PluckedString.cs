namespace Engine;

/// <summary>A string that is plucked once and loses its brightness as it rings (Karplus-Strong synthesis).</summary>
sealed class PluckedString
{
    readonly double[] delayLine;

    /// <summary>Share of the sound that remains after each period.</summary>
    readonly double decay;

    /// <summary>Coefficient of the all-pass filter in <see cref="Tune"/>. The two fields below are the filter's input and output for the last sample.</summary>
    readonly double tuning;
    double lastInput, lastOutput;

    /// <summary>Index of the next sample in the delay line.</summary>
    int at;

    public PluckedString(double hertz, double ring, double bright, ref SoundChance chance)
    {
        // The string repeats its samples after one period. The delay line holds whole samples only, and an all-pass filter adds the rest of the period. The
        // 0.4 leaves 0.1 to 1.1 samples to the filter, which would itself ring with a delay near 0.
        double period = SoundClip.Rate / hertz;
        delayLine = new double[(int)Math.Floor(period + 0.4)];
        // Next averages two neighbours, which shortens the delay by half a sample.
        double delayWithoutFilter = delayLine.Length - 0.5;
        double filterDelay = period - delayWithoutFilter;
        tuning = (1 - filterDelay) / (1 + filterDelay);
        // The sound fades by the same factor in each period, and to a thousandth (10 to the power of -3) in `ring` seconds.
        double ringPeriods = hertz * ring;
        decay = Math.Pow(10, -3 / ringPeriods);
        // The string starts with noise, from which a low-pass filter takes the sharpness.
        double soft = 0;
        for (int i = 0; i < delayLine.Length; i++)
        {
            soft += bright * (chance.Draw() - soft);
            delayLine[i] = soft;
        }
        // Centres the samples around 0 and scales them to a peak of 1.
        double mean = delayLine.Sum() / delayLine.Length;
        double peak = delayLine.Max(x => Math.Abs(x - mean));
        for (int i = 0; i < delayLine.Length; i++) delayLine[i] = (delayLine[i] - mean) / peak;
    }

    public double Next()
    {
        double sample = delayLine[at];
        int next = at + 1 == delayLine.Length ? 0 : at + 1;
        double averaged = 0.5 * (sample + delayLine[next]) * decay;
        delayLine[at] = Tune(averaged);
        at = next;
        return sample;
    }

    /// <summary>The all-pass filter, which delays the sound by the part of the period that the delay line can't hold.</summary>
    double Tune(double input)
    {
        double output = tuning * (input - lastOutput) + lastInput;
        lastInput = input;
        lastOutput = output;
        return output;
    }
}
