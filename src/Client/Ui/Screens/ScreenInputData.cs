using Tarsel.Core;

namespace Client;

/// <summary>What a screen is told by the one that opens it.</summary>
public class ScreenInputData
{
    public Action<string>? OnScreenEnter;
    public Action<string, ScreenOutputData>? OnScreenExit;

    /// <summary>The link that led here.</summary>
    public VLDeeplinkData? DeepLinkData;
}
