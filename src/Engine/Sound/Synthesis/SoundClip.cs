namespace Engine;

/// <summary>
/// The 16-bit samples of a sound. In stereo, left and right samples alternate. When the sound loops, it continues at <see cref="LoopStart"/>, counted in
/// samples per channel, or at its beginning if that is null.
/// </summary>
sealed class SoundClip : IDisposable
{
    readonly SampleMemory<short>? memory;
    readonly SongFile? song;

    public SoundClip(SampleMemory<short> memory, int channels, int? loopStart)
    {
        this.memory = memory;
        Channels = channels;
        LoopStart = loopStart;
    }

    public SoundClip(SongFile song, int channels, int? loopStart)
    {
        this.song = song;
        Channels = channels;
        LoopStart = loopStart;
    }

    /// <summary>Samples per second and channel.</summary>
    public const int Rate = 48000;

    public int Channels { get; }
    public int? LoopStart { get; }

    /// <summary>Samples per channel; 0 after the memory has been freed.</summary>
    public int Length => (memory?.Length ?? song!.Length) / Channels;

    /// <summary>Converts seconds to samples.</summary>
    public static int At(double seconds) => (int)Math.Round(seconds * Rate);

    /// <param name="index">Position among the samples of all channels.</param>
    /// <param name="part">Buffer for this clip, which the caller keeps. Used only if the clip is a song file.</param>
    public short Sample(int index, ref SongPart? part)
    {
        if (memory is not null) return memory.Span[index];
        part ??= new(song!);
        return part.At(index);
    }

    public void Dispose()
    {
        memory?.Dispose();
        song?.Dispose();
    }
}
