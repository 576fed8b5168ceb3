using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public static class Web
{
    public static HttpClient Http { get; private set; } = null!;
    public static Task<bool> Download(string address, string file, CancellationToken stop = default) => throw new NotImplementedException();
    public static Task<int?> Ping(string host) => throw new NotImplementedException();
    public static bool Open(string address) => throw new NotImplementedException();
}
