using SDL;

namespace Engine;

/// <summary>Something to hear. It is made of its recipe when it is first played, on a worker.</summary>
public class Sound
{
    static readonly TimeSpan Fading = TimeSpan.FromSeconds(1);
    /// <summary>Seconds of app time.</summary>
    const float KeptUnheard = 180;

    readonly SoundRecipe? recipe;
    readonly Task<SoundClip>?[] takes;
    int players, last = -1;
    long heard;
    bool isWatched;

    internal Sound(SoundRecipe recipe)
    {
        this.recipe = recipe;
        takes = new Task<SoundClip>?[recipe.Takes];
        (Name, Length) = (recipe.Name, recipe.Length);
    }

    Sound(SoundClip clip)
    {
        takes = [Task.FromResult(clip)];
        Length = clip.Length / (float)SoundClip.Rate;
    }

    public string Name { get; } = "";
    public float Length { get; }

    /// <summary>Reads a WAV file; null if it is none.</summary>
    public static unsafe Sound? Read(byte[] file)
    {
        SDL_AudioSpec found, wanted = new() { format = SDL3.SDL_AUDIO_S16, channels = 2, freq = SoundClip.Rate };
        byte* raw, converted;
        uint rawLength;
        int length;
        fixed (byte* bytes = file)
            if (!SDL3.SDL_LoadWAV_IO(SDL3.SDL_IOFromConstMem((nint)bytes, (nuint)file.Length), true, &found, &raw, &rawLength)) return null;
        try
        {
            if (!SDL3.SDL_ConvertAudioSamples(&found, raw, (int)rawLength, &wanted, &converted, &length)) return null;
        }
        finally { SDL3.SDL_free((nint)raw); }
        var samples = new SampleMemory<short>(length / sizeof(short));
        new Span<short>(converted, samples.Length).CopyTo(samples.Span);
        SDL3.SDL_free((nint)converted);
        return new Sound(new SoundClip(samples, 2, null));
    }

    /// <summary>One of its takes, never the same twice running.</summary>
    internal Task<SoundClip> Take()
    {
        int take = takes.Length == 1 ? 0 : Random.Shared.Next(last < 0 ? takes.Length : takes.Length - 1);
        if (last >= 0 && take >= last && takes.Length > 1) take++;
        last = take;
        players++;
        heard++;
        return takes[take] ??= Task.Run(() => recipe!.Render(take));
    }

    /// <summary>Music is long and quickly made again: only what plays is kept. An effect may be wanted again at once.</summary>
    internal void GiveBack()
    {
        if (--players > 0 || recipe is null) return;
        if (recipe is MusicRecipe) Free();
        else if (!isWatched) FreeWhenUnheard().Forget();
    }

    async Task FreeWhenUnheard()
    {
        isWatched = true;
        long before;
        do
        {
            before = heard;
            await Clock.Delay(KeptUnheard);
        }
        while (players > 0 || heard != before);
        isWatched = false;
        Free();
    }

    void Free()
    {
        foreach (var take in takes) take?.ContinueWith(FreeWhenFaded, TaskScheduler.Default);
        Array.Clear(takes);
    }

    static void FreeWhenFaded(Task<SoundClip> take)
    {
        if (take.IsCompletedSuccessfully) Task.Delay(Fading).ContinueWith(_ => SoundOutput.Free(take.Result), TaskScheduler.Default);
    }
}
