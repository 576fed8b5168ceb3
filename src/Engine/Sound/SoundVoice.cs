using System.Numerics;

namespace Engine;

/// <summary>One sound that is playing. One thread mixes the sound, while others can start, change and stop it.</summary>
sealed class SoundVoice(bool loop)
{
    /// <summary>Number of samples in which the volume can change from 0 to 1.</summary>
    const float FadeSamples = SoundClip.Rate / 100;

    /// <summary>Value of a 16-bit sample at full volume.</summary>
    const float FullScale = 32768;

    volatile SoundClip? clip;
    /// <summary>Buffer for the clip if it is a song file.</summary>
    SongPart? part;
    volatile float volume, pitch = 1;
    volatile bool stopping;
    double position;
    float currentVolume;

    public float Volume { set => volume = value; }
    public float Pitch { set => pitch = Math.Clamp(value, 0.01f, 8); }
    public bool IsOver { get; private set; }

    public void Begin(SoundClip rendered)
    {
        currentVolume = volume;
        // Set last, since the other thread begins to mix as soon as there is a clip.
        clip = rendered;
    }

    /// <summary>Fades the sound out within a hundredth of a second, since it would click if it broke off.</summary>
    public void Stop() => stopping = true;

    /// <summary>Skips what would have been heard while the device was paused. A loop goes on where it was.</summary>
    public void Skip(double seconds)
    {
        // Limited, since the index of a stereo sample is twice the position.
        if (!loop) position = Math.Min(position + seconds * SoundClip.Rate * pitch, int.MaxValue / 2);
    }

    /// <summary>Adds the samples of the sound to <paramref name="output"/>, left and right in turn.</summary>
    public void Mix(Span<float> output)
    {
        if (clip is not { } playing)
        {
            // Not rendered yet.
            IsOver = stopping;
            return;
        }
        // A sound that is stopped before it was heard would only click.
        if (playing.Length <= 0 || (stopping && position == 0))
        {
            IsOver = true;
            return;
        }
        int loopStart = playing.LoopStart ?? 0;
        // A sound that is made to loop, but played only once, would break off. So it fades out at its end.
        int fadeFrom = !loop && playing.LoopStart != null ? playing.Length - (int)FadeSamples : int.MaxValue;
        for (int i = 0; i < output.Length; i += 2)
        {
            float target = stopping || position >= fadeFrom ? 0 : volume;
            currentVolume += Math.Clamp(target - currentVolume, -1 / FadeSamples, 1 / FadeSamples);
            int index = (int)position;
            var before = Sample(playing, index, loopStart);
            var after = Sample(playing, index + 1, loopStart);
            var sample = Vector2.Lerp(before, after, (float)(position - index)) * currentVolume;
            output[i] += sample.X;
            output[i + 1] += sample.Y;
            position += pitch;
            if (position >= playing.Length)
            {
                if (!loop) { IsOver = true; return; }
                // At a high pitch, one step may be longer than the whole loop.
                double beyondEnd = position - playing.Length;
                int loopLength = Math.Max(1, playing.Length - loopStart);
                position = loopStart + beyondEnd % loopLength;
            }
            if (stopping && currentVolume == 0) { IsOver = true; return; }
        }
    }

    Vector2 Sample(SoundClip clip, int index, int loopStart)
    {
        if (index >= clip.Length)
        {
            if (!loop) return default;
            index = loopStart;
        }
        bool isMono = clip.Channels == 1;
        if (isMono) return new Vector2(clip.Sample(index, ref part) / FullScale);
        short left = clip.Sample(index * 2, ref part);
        short right = clip.Sample(index * 2 + 1, ref part);
        return new Vector2(left, right) / FullScale;
    }
}
