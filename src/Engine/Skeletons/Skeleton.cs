using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Skeleton : Graphic
{
    public SkeletonData? Data { get; set; }
    public string Skin { get; set; } = "";
    public string StartClip { get; set; } = "";
    public bool StartLoop { get; set; }
    public bool StartFlipped { get; set; }
    public float Speed { get; set; }
    public float ScaleX { get; set; }
    public bool IsReady { get; private set; }
    public float Height { get; private set; }
    public void Wear(params string[] skins) => throw new NotImplementedException();
    public void Reset() => throw new NotImplementedException();
    public void Tone(string tone, Color color) => throw new NotImplementedException();
    public void Aim(string aim, float? angle) => throw new NotImplementedException();
    public Playback Play(int track, string clip, bool loop) => throw new NotImplementedException();
    public Playback Queue(int track, string clip, bool loop) => throw new NotImplementedException();
    public void Clear(int? track = null) => throw new NotImplementedException();
    public Playback? Playing(int track = 0) => throw new NotImplementedException();
    public Bone? Bone(string name) => throw new NotImplementedException();
    public Slot[] Slots { get; private set; } = [];
    public Vector2 PointOf(string name) => throw new NotImplementedException();
}
