using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

/// <summary>How the server can be reached. Carrier is a mobile connection.</summary>
public enum Network { None, Carrier, Local }
