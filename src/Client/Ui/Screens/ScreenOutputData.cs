namespace Client;

/// <summary>What to show after a screen has closed. Not in use: no screen reports it.</summary>
public class ScreenOutputData
{
    public string? NextScreenId;
    public ScreenType NextScreen = ScreenType.eNone;
    public string? CustomData;
}
