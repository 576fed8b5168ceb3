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
        // Next averages two neighbours, which shortens the delay by half a sample. An all-pass filter adds the missing fraction.
        double fraction = period - delayLine.Length + 0.5;
        tuning = (1 - fraction) / (1 + fraction);
        // After `ring` seconds, the sound has faded to a thousandth. This is its share for each period.
        loss = Math.Pow(10, -3 / (hertz * ring));
        double soft = 0;
        for (int i = 0; i < delayLine.Length; i++)
        {
            soft += bright * (chance.Draw() - soft);
            delayLine[i] = soft;
        }
        double mean = delayLine.Sum() / delayLine.Length;
        double top = delayLine.Max(x => Math.Abs(x - mean));
        for (int i = 0; i < delayLine.Length; i++) delayLine[i] = (delayLine[i] - mean) / top;
    }

    public double Next()
    {
        double x = delayLine[at];
        int next = at + 1 == delayLine.Length ? 0 : at + 1;
        double v = 0.5 * (x + delayLine[next]) * loss;
        lastOutput = tuning * (v - lastOutput) + lastInput;
        lastInput = v;
        delayLine[at] = lastOutput;
        at = next;
        return x;
    }
}
