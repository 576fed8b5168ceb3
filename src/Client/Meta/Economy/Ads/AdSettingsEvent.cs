namespace Client;

/// <summary>Tells that the settings of the clips were read anew.</summary>
public static class AdSettingsEvent
{
    public static Action? OnAdSettingsChanged;
}
