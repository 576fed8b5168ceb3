using Client;
using QZ_MiniTasks;

namespace JB_MiniTasks.JailLockdown;

/// <summary>Mini-game in which two players end the lockdown, each with a hand on one of two plates. Fixes a sabotage.</summary>
public sealed class JBJailLockdownGameManager : HeldByTwo
{
    [Field] Label StatusText = null!;
    [Field] Image HandImage = null!, Light1 = null!, Light2 = null!;
    [Field] Sprite HandReleased = null!, HandPressed = null!, RedLight = null!, GreenLight = null!;

    protected override (string First, string Second) Places => (nameof(LockdownLoctionID.LockPos1), nameof(LockdownLoctionID.LockPos2));

    protected override void ShowReleased(bool wasHeld)
    {
        // In spite of its name, the first text asks the player to hold the plate again.
        SetStatusText(wasHeld ? "LOCKDOWN_DISABLED" : "LOCKDOWN_ENABLED");
        HandImage.Sprite = HandReleased;
        Light1.Sprite = Light2.Sprite = RedLight;
    }

    protected override void ShowHeld(bool byBoth)
    {
        // Once both plates are held, the lockdown ends, and the mini-game with it.
        if (byBoth) return;
        HandImage.Sprite = HandPressed;
        if (mCurrentTaskLocationId == Places.First) Light1.Sprite = GreenLight;
        if (mCurrentTaskLocationId == Places.Second) Light2.Sprite = GreenLight;
        SetStatusText("WAITING_FOR_SECOND_INPUT");
    }

    void SetStatusText(string term) => StatusText.Term = term;

    public override void OnTaskCompeleted()
    {
        Light1.Sprite = Light2.Sprite = GreenLight;
        if (Host.mCurrentActiveMiniTask == QZMiniTasks.eLockdown) Host.EndMiniTask(delay: 0.5f);
    }

    protected override void Relay(SFSManager sfs, string location, bool isDown) => sfs.RelayJBLockdownData(location, isDown);
}
