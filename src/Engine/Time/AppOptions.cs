using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

/// <param name="Date">Date and time at which the game begins; null for the present.</param>
/// <param name="Icon">Name of the image for the window's icon.</param>
/// <param name="BootPicture">Name of the image that fills the window while the game starts, with <paramref name="BootLogo"/> on it.</param>
public record AppOptions(
    string Content, string Data, bool Headless = false, float Speed = 1, int? Seed = null, DateTime? Date = null,
    string Icon = "", string BootPicture = "", string BootLogo = "");
