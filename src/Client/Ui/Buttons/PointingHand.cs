namespace Client;

/// <summary>A hand that points at a button. Hides the rings of the other buttons on the page.</summary>
public sealed class PointingHand : Component
{
    readonly List<Panel> mOtherPanels = [];

    protected override void OnEnabled()
    {
        if (Node.GetAbove<PopUp>() is not { } page) return;
        var ownButton = Node.GetAbove<Button>();
        mOtherPanels.AddRange(page.Node.GetAllBelow<Panel>().Where(panel => panel.Node.GetAbove<Button>() != ownButton));
        BlockRings(1);
    }

    protected override void OnDisabled()
    {
        BlockRings(-1);
        mOtherPanels.Clear();
    }

    void BlockRings(int change)
    {
        foreach (var panel in mOtherPanels)
            if (panel.IsAlive()) panel.RingBlockers += change;
    }
}
