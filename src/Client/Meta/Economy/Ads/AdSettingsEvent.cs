namespace Client;

/// <summary>Notifies listeners when the ad settings have changed.</summary>
public static class AdSettingsEvent
{
    public static Action? OnAdSettingsChanged;
}
