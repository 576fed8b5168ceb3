using static Client.DebugSliders;

namespace Client;

/// <summary>The sliders that tune walking and aiming. Outside the scene that keeps it, it goes as soon as it comes.</summary>
public sealed class DebugPanel : Component
{
    [Field] FadeGroup panel = null!;
    [Field] bool mStays;

    public void TogglePanel(bool toShow) => (panel.Interactable, panel.Touchable, panel.Alpha) = (toShow, toShow, toShow ? 1 : 0);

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
