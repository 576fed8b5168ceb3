using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class InputField : Graphic
{
    public string Text { get; set; } = "";
    public string Hint { get; set; } = "";
    public int Limit { get; set; }
    public bool Interactable { get; set; }
    public bool IsFocused { get; private set; }
    public Label Label { get; private set; } = null!;
    public Label HintLabel { get; private set; } = null!;
    public Action<string>? Changed { get; set; }
    public Action<string>? Submitted { get; set; }
    public Action<string>? Ended { get; set; }
    public void Focus() => throw new NotImplementedException();
    public void Leave() => throw new NotImplementedException();
    public void SetSilently(string text) => throw new NotImplementedException();
}
