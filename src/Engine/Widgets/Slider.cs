using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Slider : Graphic
{
    public float Min { get; set; }
    public float Max { get; set; }
    public float Value { get; set; }
    public bool Whole { get; set; }
    public bool Knob { get; set; }
    public bool Interactable { get; set; }
    public Action<float>? Changed { get; set; }
    public void SetSilently(float value) => throw new NotImplementedException();
}
