namespace Client;

/// <summary>A hand that says where to press: meanwhile no other button of its page has a ring.</summary>
public sealed class PointingHand : Component
{
    readonly List<Panel> mOthers = [];

    protected override void OnEnabled()
    {
        if (Node.GetAbove<PopUp>() is not { } page) return;
        var mine = Node.GetAbove<Button>();
        mOthers.AddRange(page.Node.GetAllBelow<Panel>().Where(panel => panel.Node.GetAbove<Button>() != mine));
        LetWait(1);
    }

    protected override void OnDisabled()
    {
        LetWait(-1);
        mOthers.Clear();
    }

    void LetWait(int more)
    {
        foreach (var panel in mOthers)
            if (panel.IsAlive()) panel.RingWaits += more;
    }
}
