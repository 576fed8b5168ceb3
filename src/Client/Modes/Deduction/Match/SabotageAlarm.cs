using Protocol.Rooms;

namespace Client;

/// <summary>What a sabotage does to me: the picture pulses red while the devils may win by it, and the lights may go out.</summary>
public sealed class SabotageAlarm : Component
{
    const float kPulse = 0.3f, kPulseTime = 1, kDark = 0.784f;

    [Field] Image img_SabotageScreen = null!;
    [Field] FieldOfView fieldOfView = null!;

    /// <summary>The night over the house, beyond what I see.</summary>
    [Field] MapView sr_Overlay_Black = null!;

    string mLoud = "";

    static GameManager Game => GameManager.GetInstance();
    static bool IsAlive => Game.GameData.GetMyPlayer() is { IsAlive: true, IsSpectator: false };

    public void ActivateSabotage(string id)
    {
        if (ButtonManager.Instance is { } buttons) buttons.isSabotageButtonActive = false;
        if (Game.MischiefOf(id) is not { } broken) return;
        if (broken.Sight > 0 && IsAlive && Game.GameData.GetMyPlayer() is { IsDevil: false })
        {
            sr_Overlay_Black.Darkness = kDark;
            fieldOfView.SetViewDistance(broken.Sight, false, true);
        }
        if (broken.WinIn <= 0 || mLoud == id) return;
        mLoud = id;
        SabotageImagePinPong();
    }

    void SabotageImagePinPong()
    {
        img_SabotageScreen.Node.Active = true;
        img_SabotageScreen.Alpha = 0;
        img_SabotageScreen.FadeTo(kPulse, kPulseTime).Loop(-1, LoopKind.Back);
    }

    public void DeactivateSabotage(string id)
    {
        if (ButtonManager.Instance is { } buttons) buttons.isSabotageButtonActive = true;
        if (Game.MischiefOf(id) is { Sight: > 0 } && IsAlive)
        {
            sr_Overlay_Black.Darkness = sr_Overlay_Black.Layout?.Dark?.Strength ?? 0;
            fieldOfView.SetViewDistance(Game.PlayerVision, true, false);
        }
        if (mLoud != id) return;
        mLoud = "";
        Tween.StopAll(img_SabotageScreen.Node);
        img_SabotageScreen.Node.Active = false;
    }

    /// <summary>As the room has it now.</summary>
    public void Redraw()
    {
        var sabotages = Game.GameData.Game?.Sabotages ?? [];
        foreach (var ended in sabotages.FindAll(task => !task.IsDone)) DeactivateSabotage(ended.Id);
        foreach (var running in sabotages.FindAll(task => task.IsDone)) ActivateSabotage(running.Id);
    }
}
