using Tarsel.Core;

namespace Client;

/// <summary>Base class for the data that a screen receives from the one that opens it.</summary>
public class ScreenInputData
{
    public Action<string>? OnScreenEnter;
    public Action<string, ScreenOutputData>? OnScreenExit;

    /// <summary>The link that has led to the screen.</summary>
    public VLDeeplinkData? DeepLinkData;
}
