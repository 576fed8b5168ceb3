namespace Engine;

/// <summary>A rendered sound: 16-bit samples, both sides in turn if it is stereo; a looping one goes back to <see cref="LoopStart"/>.</summary>
sealed record SoundClip(SampleMemory<short> Memory, int Sides, int? LoopStart)
{
    public const int Rate = 48000;

    public ReadOnlySpan<short> Samples => Memory.Span;

    public int Length => Memory.Length / Sides;

    public static int At(double seconds) => (int)Math.Round(seconds * Rate);
}
