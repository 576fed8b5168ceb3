namespace Engine;

/// <summary>A string that is plucked once and loses its brightness as it rings (Karplus-Strong synthesis).</summary>
sealed class PluckedString
{
    readonly double[] delayLine;
    readonly double loss, tuning;
    double lastInput, lastOutput;
    int at;

    public PluckedString(double hertz, double ring, double bright, ref SoundChance chance)
    {
        double period = SoundClip.Rate / hertz;
        delayLine = new double[(int)Math.Floor(period + 0.4)];
        // Next averages two neighbours, which shortens the delay by half a sample. An all-pass filter adds the missing fraction. The 0.4
        // above keeps that from being near 0, where the filter itself would ring.
        double fraction = period - delayLine.Length + 0.5;
        tuning = (1 - fraction) / (1 + fraction);
        // The sound fades by the same factor in each period, and to a thousandth (10 to the power of -3) in `ring` seconds.
        double ringPeriods = hertz * ring;
        loss = Math.Pow(10, -3 / ringPeriods);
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
        double averaged = 0.5 * (sample + delayLine[next]) * loss;
        lastOutput = tuning * (averaged - lastOutput) + lastInput;
        lastInput = averaged;
        delayLine[at] = lastOutput;
        at = next;
        return sample;
    }
}
