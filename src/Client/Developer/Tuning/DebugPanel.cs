using static Client.DebugSliders;

namespace Client;

/// <summary>Panel with sliders for walking and aiming. It destroys itself at once, except in the scene that is made for it.</summary>
public sealed class DebugPanel : Component
{
    [Field] FadeGroup panel = null!;
    [Field] bool mStays;

    public void TogglePanel(bool toShow)
    {
        panel.Interactable = toShow;
        panel.Touchable = toShow;
        panel.Alpha = toShow ? 1 : 0;
    }

    protected override void OnCreated()
    {
        if (!mStays) Node.Destroy();
    }

    protected override void OnFirstFrame()
    {
        var settings = GameSettingsManager.ConfigDetails;
        MMDebugMenuSliderEvent.Set(MAX_AIM_SPEED, settings.MaxAimRotationSpeed);
        MMDebugMenuSliderEvent.Set(MIN_AIM_SPEED, settings.AimAssistMinSensitivity);
        MMDebugMenuSliderEvent.Set(AIM_ACCELERATION, settings.AimAcceleration);
        MMDebugMenuSliderEvent.Set(AIM_ASSIST_ANGLE, settings.AimAssistAngle);
    }
}
