using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class Toggle : Graphic
{
    public bool IsOn { get; set; }
    public bool Interactable { get; set; }
    public Node? OnLook { get; set; }
    public ToggleGroup? Group { get; set; }
    public Action<bool>? Changed { get; set; }
    public void SetSilently(bool on) => throw new NotImplementedException();
}
