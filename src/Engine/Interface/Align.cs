/*
 * Names the nine positions by which a layout aligns its children.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

/// <summary>
/// Keep this order: Layout.ShareOf derives column and row by % 3 and / 3, so Right (5) gives 2 and
/// 1.
/// </summary>
public enum Align { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight }
