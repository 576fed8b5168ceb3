namespace Engine;

/// <summary>A rendered sound: 16-bit samples, both sides in turn if it is stereo; a looping one goes back to <see cref="LoopStart"/>.</summary>
sealed record SoundClip(short[] Samples, int Sides, int? LoopStart)
{
    public const int Rate = 48000;

    public int Length => Samples.Length / Sides;

    public static int At(double seconds) => (int)Math.Round(seconds * Rate);

    /// <summary>Sets the level, takes out direct current and bends down what would be beyond full scale.</summary>
    public static SoundClip Finish(double[][] sides, double gain, int? loopStart)
    {
        const double Bend = 0.7, Room = 0.28;
        var samples = new short[sides[0].Length * sides.Length];
        for (int side = 0; side < sides.Length; side++)
        {
            double before = 0, y = 0;
            for (int i = 0; i < sides[side].Length; i++)
            {
                double x = sides[side][i] * gain;
                y = x - before + 0.999 * y;
                before = x;
                double size = Math.Abs(y);
                double bent = size <= Bend ? y : Math.Sign(y) * (Bend + Room * Math.Tanh((size - Bend) / Room));
                samples[i * sides.Length + side] = (short)Math.Round(bent * short.MaxValue);
            }
        }
        return new(samples, sides.Length, loopStart);
    }
}
