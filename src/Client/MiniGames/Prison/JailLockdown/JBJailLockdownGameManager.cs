using Client;
using QZ_MiniTasks;

namespace JB_MiniTasks.JailLockdown;

/// <summary>End the lockdown: a hand on each of two plates at once.</summary>
public sealed class JBJailLockdownGameManager : HeldByTwo
{
    [Field] Label StatusText = null!;
    [Field] Image HandImage = null!, Light1 = null!, Light2 = null!;
    [Field] Sprite HandReleased = null!, HandPressed = null!, RedLight = null!, GreenLight = null!;

    protected override (string First, string Second) Places => (nameof(LockdownLoctionID.LockPos1), nameof(LockdownLoctionID.LockPos2));

    protected override void ShowReleased(bool wasHeld)
    {
        SetStatusText(wasHeld ? "LOCKDOWN_DISABLED" : "LOCKDOWN_ENABLED");
        HandImage.Sprite = HandReleased;
        Light1.Sprite = Light2.Sprite = RedLight;
    }

    protected override void ShowHeld(bool byBoth)
    {
        HandImage.Sprite = HandPressed;
        if (byBoth || mCurrentTaskLocationId == Places.First) Light1.Sprite = GreenLight;
        if (byBoth || mCurrentTaskLocationId == Places.Second) Light2.Sprite = GreenLight;
        if (!byBoth) SetStatusText("WAITING_FOR_SECOND_INPUT");
    }

    void SetStatusText(string term) => StatusText.Term = term;

    protected override void ShowDone() => Light1.Sprite = Light2.Sprite = GreenLight;
    protected override void Relay(SFSManager sfs, string location, bool isDown) => sfs.RelayJBLockdownData(location, isDown);
}
