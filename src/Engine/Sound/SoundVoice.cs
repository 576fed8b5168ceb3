using System.Numerics;

namespace Engine;

/// <summary>One sound that is being heard. The main thread steers it, the thread of the sound device reads it.</summary>
sealed class SoundVoice(bool loop)
{
    const float FadeSamples = SoundClip.Rate / 100;

    volatile SoundClip? clip;
    SongPart? part;
    volatile float volume, pitch = 1;
    volatile bool stopping;
    double at;
    float heard;

    public float Volume { set => volume = value; }
    public float Pitch { set => pitch = Math.Clamp(value, 0.01f, 8); }
    public bool IsOver { get; private set; }

    public void Begin(SoundClip rendered)
    {
        heard = volume;
        clip = rendered;
    }

    /// <summary>Fades out over a hundredth of a second: one that breaks off clicks.</summary>
    public void Stop() => stopping = true;

    /// <summary>Leaves out what would have been heard while the device stood still; a loop goes on where it was.</summary>
    public void Skip(double seconds)
    {
        if (!loop) at = Math.Min(at + seconds * SoundClip.Rate * pitch, int.MaxValue / 2);
    }

    /// <summary>Adds its samples to <paramref name="output"/>, left and right in turn.</summary>
    public void Mix(Span<float> output)
    {
        // cut off before it was heard, it would only click
        if (clip is not { Length: > 0 } playing || (stopping && at == 0))
        {
            IsOver = stopping || clip != null;
            return;
        }
        int back = loop ? playing.LoopStart ?? 0 : -1;
        // One that could go on but is not asked to would end in the middle of its sound.
        int fadeFrom = !loop && playing.LoopStart != null ? playing.Length - (int)FadeSamples : int.MaxValue;
        for (int i = 0; i < output.Length; i += 2)
        {
            float target = stopping || at >= fadeFrom ? 0 : volume;
            heard += Math.Clamp(target - heard, -1 / FadeSamples, 1 / FadeSamples);
            int index = (int)at;
            var sample = Vector2.Lerp(Sample(playing, index, back), Sample(playing, index + 1, back), (float)(at - index)) * heard;
            output[i] += sample.X;
            output[i + 1] += sample.Y;
            at += pitch;
            if (at >= playing.Length)
            {
                if (back < 0) { IsOver = true; return; }
                at = back + (at - playing.Length) % Math.Max(1, playing.Length - back);
            }
            if (stopping && heard == 0) { IsOver = true; return; }
        }
    }

    Vector2 Sample(SoundClip clip, int index, int back)
    {
        if (index >= clip.Length)
        {
            if (back < 0) return default;
            index = back;
        }
        return clip.Sides == 1
            ? new Vector2(clip.Sample(index, ref part) / 32768f)
            : new Vector2(clip.Sample(index * 2, ref part), clip.Sample(index * 2 + 1, ref part)) / 32768f;
    }
}
