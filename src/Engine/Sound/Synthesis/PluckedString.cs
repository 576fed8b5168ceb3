namespace Engine;

/// <summary>A string that is plucked once and loses its brightness as it rings.</summary>
sealed class PluckedString
{
    readonly double[] line;
    readonly double loss, tuning;
    double before, y;
    int at;

    public PluckedString(double hertz, double ring, double bright, ref SoundChance chance)
    {
        double period = SoundClip.Rate / hertz;
        line = new double[(int)Math.Floor(period + 0.4)];
        double rest = period - line.Length + 0.5;
        tuning = (1 - rest) / (1 + rest);
        loss = Math.Pow(10, -3 / (hertz * ring));
        double soft = 0;
        for (int i = 0; i < line.Length; i++) line[i] = soft += bright * (chance.Draw() - soft);
        double mean = line.Sum() / line.Length;
        double top = line.Max(x => Math.Abs(x - mean));
        for (int i = 0; i < line.Length; i++) line[i] = (line[i] - mean) / top;
    }

    public double Next()
    {
        double x = line[at];
        int next = at + 1 == line.Length ? 0 : at + 1;
        double v = 0.5 * (x + line[next]) * loss;
        y = tuning * (v - y) + before;
        before = v;
        line[at] = y;
        at = next;
        return x;
    }
}
