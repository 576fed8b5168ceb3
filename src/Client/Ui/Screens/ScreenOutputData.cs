namespace Client;

/// <summary>What to show after a screen.</summary>
public class ScreenOutputData
{
    public string? NextScreenId;
    public ScreenType NextScreen = ScreenType.eNone;
    public string? CustomData;
}
