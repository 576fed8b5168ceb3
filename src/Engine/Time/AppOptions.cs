using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

/// <param name="Icon">The window's picture.</param>
/// <param name="BootPicture">Fills the window until the first scene is there, with <paramref name="BootLogo"/> upon it.</param>
public record AppOptions(
    string Content, string Data, bool Headless = false, float Speed = 1, int? Seed = null, string Icon = "", string BootPicture = "", string BootLogo = "");
