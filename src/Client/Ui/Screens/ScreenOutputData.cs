namespace Client;

/// <summary>What to show after a screen has closed.</summary>
public class ScreenOutputData
{
    public string? NextScreenId;
    public ScreenType NextScreen = ScreenType.eNone;
    public string? CustomData;
}
