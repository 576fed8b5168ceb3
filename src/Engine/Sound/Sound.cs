using SDL;

namespace Engine;

/// <summary>A sound or a piece of music: read from a WAV file, or rendered from a recipe when it is played.</summary>
public class Sound
{
    /// <summary>Time that a voice may still need to fade out before its samples are freed.</summary>
    static readonly TimeSpan FadeTime = TimeSpan.FromSeconds(1);
    /// <summary>Shortest time that an unused effect is kept, in seconds of app time.</summary>
    const float UnusedTime = 180;

    readonly SoundRecipe? recipe;

    /// <summary>The variants that are rendered or being rendered; null for the others.</summary>
    readonly Task<SoundClip>?[] takes;

    int voices;

    /// <summary>Index of the variant that was played last; -1 before the first.</summary>
    int lastTake = -1;
    long plays;
    bool isFreeing;

    internal Sound(SoundRecipe recipe)
    {
        this.recipe = recipe;
        takes = new Task<SoundClip>?[recipe.Takes];
        Name = recipe.Name;
        Length = recipe.Length;
    }

    Sound(SoundClip clip)
    {
        takes = [Task.FromResult(clip)];
        Length = clip.Length / (float)SoundClip.Rate;
    }

    public string Name { get; } = "";

    /// <summary>Length in seconds.</summary>
    public float Length { get; }

    /// <summary>Reads a WAV file; null if it can't be read.</summary>
    public static unsafe Sound? Read(byte[] file)
    {
        SDL_AudioSpec found, wanted = new() { format = SDL3.SDL_AUDIO_S16, channels = 2, freq = SoundClip.Rate };
        byte* raw, converted;
        uint rawLength;
        int length;
        fixed (byte* bytes = file)
            if (!SDL3.SDL_LoadWAV_IO(SDL3.SDL_IOFromConstMem((nint)bytes, (nuint)file.Length), closeio: true, &found, &raw, &rawLength)) return null;
        try
        {
            if (!SDL3.SDL_ConvertAudioSamples(&found, raw, (int)rawLength, &wanted, &converted, &length)) return null;
        }
        finally { SDL3.SDL_free((nint)raw); }
        var samples = new SampleMemory<short>(length / sizeof(short));
        new Span<short>(converted, samples.Length).CopyTo(samples.Span);
        SDL3.SDL_free((nint)converted);
        return new Sound(new SoundClip(samples, channels: 2, loopStart: null));
    }

    /// <summary>Chooses one of the variants at random and renders it if necessary. Every call must be followed by <see cref="GiveBack"/>.</summary>
    internal Task<SoundClip> Take()
    {
        int take = ChooseTake();
        lastTake = take;
        voices++;
        plays++;
        return takes[take] ??= Task.Run(() => recipe!.Render(take));
    }

    int ChooseTake()
    {
        if (takes.Length == 1) return 0;
        if (lastTake < 0) return Random.Shared.Next(takes.Length);
        // The last take isn't played twice in a row: it is skipped, and those behind it move up.
        int take = Random.Shared.Next(takes.Length - 1);
        return take < lastTake ? take : take + 1;
    }

    /// <summary>
    /// Called when a voice has ended. Music is freed at once, since it is long and quickly rendered again. Effects are kept for a while, since they may soon be
    /// played again.
    /// </summary>
    internal void GiveBack()
    {
        voices--;
        // The samples of a file are kept, since they can't be rendered again.
        if (voices > 0 || recipe is null) return;
        if (recipe is MusicRecipe) Free();
        else if (!isFreeing) FreeWhenUnused().Forget();
    }

    async Task FreeWhenUnused()
    {
        isFreeing = true;
        long playsBefore;
        do
        {
            playsBefore = plays;
            await Clock.Delay(UnusedTime);
        }
        while (voices > 0 || plays != playsBefore);
        isFreeing = false;
        Free();
    }

    void Free()
    {
        foreach (var take in takes) take?.ContinueWith(FreeWhenFaded, TaskScheduler.Default);
        Array.Clear(takes);
    }

    static void FreeWhenFaded(Task<SoundClip> take)
    {
        if (take.IsCompletedSuccessfully) Task.Delay(FadeTime).ContinueWith(_ => SoundOutput.Free(take.Result), TaskScheduler.Default);
    }
}
