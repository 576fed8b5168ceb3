using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Button : Panel
{
    public string Term { get; set; } = "";
    public string Text { get; set; } = "";
    public Sprite? Icon { get; set; }
    public bool Interactable { get; set; }
    public Action? Tapped { get; set; }
    public Action? Pressed { get; set; }
    public Action? Released { get; set; }
    public Action? Held { get; set; }
    public void Tap() => throw new NotImplementedException();
}
