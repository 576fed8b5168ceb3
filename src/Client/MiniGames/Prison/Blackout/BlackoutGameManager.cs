using QZ_MiniTasks;

namespace JB_MiniTasks.Blackout;

/// <summary>Mini-game in which the player flips all switches up, so that the light comes back. Fixes a sabotage.</summary>
public sealed class BlackoutGameManager : QZMiniTaskBaseDetails
{
    [Field] List<BlackoutSwipeDetection> Switches = [];
    [Field] Sprite RedLight = null!, GreenLight = null!;
    [Field] Sound SwitchSound = null!, LightOnSound = null!;

    int switchCounter;

    protected override void OnEnabled()
    {
        switchCounter = 0;
        foreach (var lever in Switches) lever.Initialize(RedLight, GreenLight, OnSwipeCallback);
    }

    void OnSwipeCallback()
    {
        switchCounter++;
        var isLast = switchCounter == Switches.Count;
        QZ_SoundManager.Instance.PlayAudioClip(isLast ? LightOnSound : SwitchSound);
        if (isLast) Host.EndMiniTask(delay: 2);
    }
}
