using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public class TextSource
{
    public void Enable(string language, bool on) => throw new NotImplementedException();
    public int IndexOf(string language) => throw new NotImplementedException();
    public void Load(int index) => throw new NotImplementedException();
}
