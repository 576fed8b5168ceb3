using Protocol.Rooms;

namespace Client;

/// <summary>Shows the effects of a sabotage: a red pulse while it can decide the match, and a shorter view distance while the lights are out.</summary>
public sealed class SabotageAlarm : Component
{
    const float kPulseAlpha = 0.3f, kPulseTime = 1, kDarkness = 0.784f;

    [Field] Image img_SabotageScreen = null!;
    [Field] FieldOfView fieldOfView = null!;

    /// <summary>The map, which gets darker beyond the field of view.</summary>
    [Field] MapView sr_Overlay_Black = null!;

    string mPulsingSabotage = "";

    static GameManager Game => GameManager.GetInstance();
    static bool IsAlive => Game.GameData.GetMyPlayer() is { IsAlive: true, IsSpectator: false };

    public void ActivateSabotage(string id)
    {
        if (ButtonManager.Instance is { } buttons) buttons.isSabotageButtonActive = false;
        if (Game.MischiefOf(id) is not { } sabotage) return;
        if (sabotage.Sight > 0 && IsAlive && Game.GameData.GetMyPlayer() is { IsDevil: false })
        {
            sr_Overlay_Black.Darkness = kDarkness;
            // The view distance decreases gradually.
            fieldOfView.SetViewDistance(sabotage.Sight, rangeInc: false, rangeDec: true);
        }
        if (sabotage.WinIn <= 0 || mPulsingSabotage == id) return;
        mPulsingSabotage = id;
        SabotageImagePinPong();
    }

    void SabotageImagePinPong()
    {
        img_SabotageScreen.Node.Active = true;
        img_SabotageScreen.Alpha = 0;
        img_SabotageScreen.FadeTo(kPulseAlpha, kPulseTime).Loop(times: -1, LoopKind.Back);
    }

    public void DeactivateSabotage(string id)
    {
        if (ButtonManager.Instance is { } buttons) buttons.isSabotageButtonActive = true;
        if (Game.MischiefOf(id) is { Sight: > 0 } && IsAlive)
        {
            sr_Overlay_Black.Darkness = sr_Overlay_Black.Layout?.Dark?.Strength ?? 0;
            // The view distance increases gradually. That of devils never decreased.
            fieldOfView.SetViewDistance(Game.PlayerVision, rangeInc: true, rangeDec: false);
        }
        if (mPulsingSabotage != id) return;
        mPulsingSabotage = "";
        Tween.StopAll(img_SabotageScreen.Node);
        img_SabotageScreen.Node.Active = false;
    }

    /// <summary>Shows the effects of the sabotages that are running according to the room's data, and ends those of all others.</summary>
    public void Redraw()
    {
        var sabotages = Game.GameData.Game?.Sabotages ?? [];
        // A sabotage is "done" as long as it is active. Active ones come last, since they lock the sabotage button, and the others unlock it.
        foreach (var ended in sabotages.FindAll(task => !task.IsDone)) DeactivateSabotage(ended.Id);
        foreach (var running in sabotages.FindAll(task => task.IsDone)) ActivateSabotage(running.Id);
    }
}
