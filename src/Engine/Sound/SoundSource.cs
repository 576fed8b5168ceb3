using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class SoundSource : Component
{
    public Sound? Clip { get; set; }
    public string Group { get; set; } = "";
    public bool Loop { get; set; }
    public bool PlayOnShow { get; set; }
    public float Volume { get; set; }
    public float Pitch { get; set; }
    public Curve? Reach { get; set; }
    public bool IsPlaying { get; private set; }
    public void Play() => throw new NotImplementedException();
    public void PlayOver(Sound? clip) => throw new NotImplementedException();
    public void Stop() => throw new NotImplementedException();
    public static void SetGroup(string group, float volume) => throw new NotImplementedException();
}
