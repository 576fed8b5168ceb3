namespace Engine;

/// <summary>Mixes sounds that are created while they play, such as a voice chat, into the output of the game.</summary>
public static class LiveSounds
{
    static readonly Lock gate = new();
    static volatile ILiveSound[] playing = [];

    public static void Play(ILiveSound sound)
    {
        lock (gate) playing = [.. playing.Where(other => other != sound), sound];
    }

    public static void Stop(ILiveSound sound)
    {
        lock (gate) playing = [.. playing.Where(other => other != sound)];
    }

    internal static void Mix(Span<float> output)
    {
        foreach (var sound in playing) sound.Mix(output);
    }
}
