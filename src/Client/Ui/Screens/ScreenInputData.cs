using Tarsel.Core;

namespace Client;

/// <summary>Data that a screen receives when it opens. Subclasses add what their screens need.</summary>
public class ScreenInputData
{
    public Action<string>? OnScreenEnter;
    public Action<string, ScreenOutputData>? OnScreenExit;

    /// <summary>The link that has led to the screen.</summary>
    public VLDeeplinkData? DeepLinkData;
}
