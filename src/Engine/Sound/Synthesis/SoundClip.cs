namespace Engine;

/// <summary>A rendered sound: 16-bit samples, both sides in turn if it is stereo; a looping one goes back to <see cref="LoopStart"/>.</summary>
sealed class SoundClip : IDisposable
{
    readonly SampleMemory<short>? memory;
    readonly SongFile? song;

    public SoundClip(SampleMemory<short> memory, int sides, int? loopStart) => (this.memory, Sides, LoopStart) = (memory, sides, loopStart);

    public SoundClip(SongFile song, int sides, int? loopStart) => (this.song, Sides, LoopStart) = (song, sides, loopStart);

    public const int Rate = 48000;

    public int Sides { get; }
    public int? LoopStart { get; }

    /// <summary>0 once its memory has been given back.</summary>
    public int Length => (memory?.Length ?? song!.Length) / Sides;

    public static int At(double seconds) => (int)Math.Round(seconds * Rate);

    /// <param name="part">What the listener keeps of a song, for one clip.</param>
    public short Sample(int index, ref SongPart? part) => memory is null ? (part ??= new(song!)).At(index) : memory.Span[index];

    public void Dispose()
    {
        memory?.Dispose();
        song?.Dispose();
    }
}
