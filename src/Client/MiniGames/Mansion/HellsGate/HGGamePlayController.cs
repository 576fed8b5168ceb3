using Client;

namespace QZ_MiniTasks.HellsGate;

/// <summary>Mini-game in which the player holds down the nose of a gate until another player holds the nose of the other gate. Fixes a sabotage.</summary>
public sealed class HGGamePlayController : HeldByTwo
{
    [Field] Label mStatusText = null!;
    [Field] Graphic mHandIcon = null!;
    [Field] Node mBloodDripAnim = null!;
    [Field] Color mCompletedColor, mSabotagedColor, mHoldingColor;

    protected override (string First, string Second) Places => (nameof(HGLocationId.H_L1), nameof(HGLocationId.H_L2));

    protected override void ShowReleased(bool wasHeld)
    {
        mBloodDripAnim.Active = true;
        Show("TAP_AND_HOLD", mSabotagedColor);
    }

    protected override void ShowHeld(bool byBoth)
    {
        mBloodDripAnim.Active = false;
        if (!byBoth) Show("WAITING_FOR_SECOND_STONE", mHoldingColor);
    }

    public override void OnTaskCompeleted()
    {
        mHandIcon.Color = mCompletedColor;
        if (Host.mCurrentActiveMiniTask == QZMiniTasks.eHellsGate) Host.EndMiniTask(delay: 0.2f);
    }

    protected override void Relay(SFSManager sfs, string location, bool isDown) => sfs.RelayHellsGateData(location, isDown);

    void Show(string term, Color color)
    {
        mStatusText.Term = term;
        mStatusText.Color = mHandIcon.Color = color;
    }
}
