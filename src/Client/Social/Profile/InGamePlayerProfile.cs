using Protocol.Rooms;

namespace Client;

/// <summary>The small card above somebody whom I have tapped: to his profile, or to report him. Only one shows at a time.</summary>
public sealed class InGamePlayerProfile : Component
{
    const float kStays = 5, kPopFrom = 0.6f, kPopTime = 0.2f;

    static InGamePlayerProfile? instance;

    [Field] Label mUserName = null!;
    [Field] Button m_profileBtn = null!, m_reportBtn = null!;

    IPlayer? mPlayer;
    Node? mAbove;

    string DisplayName => mPlayer?.Name() ?? "";

    protected override void OnCreated()
    {
        m_profileBtn.Tapped += OpenProfile;
        m_reportBtn.Tapped += Report;
    }

    public void InitPlayerProfile(IPlayer player, Node above)
    {
        if (instance.IsAlive()) instance.Hide();
        (instance, mPlayer, mAbove) = (this, player, above);
        mUserName.Text = Label.Escape(DisplayName);
        (Node.Active, Node.Scale) = (true, new(kPopFrom));
        Node.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
        Schedule(Hide, kStays);
    }

    public void Hide()
    {
        Unschedule(Hide);
        Node.Active = false;
    }

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    protected override void OnLateFrame()
    {
        if (mAbove.IsAlive() && mAbove.IsActive && Camera.Main is { } camera) Node.WorldPosition = camera.ToScreen(mAbove.WorldPosition);
        else Hide();
    }

    void Report()
    {
        Hide();
        if (mPlayer != null) QZPopUpManager.Instance?.ShowPlayerReport(mPlayer.Id, DisplayName);
    }

    void OpenProfile()
    {
        Hide();
        if (mPlayer != null) QZPopUpManager.Instance?.ShowPlayerProfileInfoScreen(new PlayerProfileInfo(false, mPlayer, null), (mPlayer as GamePlayer)?.Actor);
    }
}
