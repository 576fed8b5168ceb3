/*
 * Shows a small card that follows a tapped player on screen and leads to their profile or a
 * report. InitPlayerProfile hides the card held in the static field, takes its place and starts a
 * timer. The card closes after 5 seconds, on either button, or once its target can't be followed.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Card above a player who was tapped, with buttons for the profile and for a report. Only one card is visible at a time.</summary>
public sealed class InGamePlayerProfile : Component
{
    const float kVisibleTime = 5, kPopStartScale = 0.6f, kPopTime = 0.2f;

    static InGamePlayerProfile? instance;

    [Field] Label mUserName = null!;
    [Field] Button m_profileBtn = null!, m_reportBtn = null!;

    IPlayer? mPlayer;
    Node? mTarget;

    string DisplayName => mPlayer?.Name() ?? "";

    protected override void OnCreated()
    {
        m_profileBtn.Tapped += OpenProfile;
        m_reportBtn.Tapped += Report;
    }

    public void InitPlayerProfile(IPlayer player, Node above)
    {
        // The earlier card may be this one; hiding it also cancels its old timer, so the new
        // player gets the full time.
        if (instance.IsAlive()) instance.Hide();
        instance = this;
        mPlayer = player;
        mTarget = above;
        mUserName.Text = Label.Escape(DisplayName);
        Node.Scale = new(kPopStartScale);
        Node.Active = true;
        Node.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
        Schedule(Hide, kVisibleTime);
    }

    public void Hide()
    {
        // Needed when the card closes early, or the leftover timer would cut short its next
        // showing.
        Unschedule(Hide);
        Node.Active = false;
    }

    protected override void OnDestroyed()
    {
        // Another card may have taken over the field by now, and its entry must stay.
        if (instance == this) instance = null;
    }

    protected override void OnLateFrame()
    {
        // Runs in the late frame, so the card follows where the target has moved in this frame.
        if (mTarget.IsAlive() && mTarget.IsActive && Camera.Main is { } camera) Node.WorldPosition = camera.ToScreen(mTarget.WorldPosition);
        else Hide();
    }

    void Report()
    {
        // Hiding keeps mPlayer, so the report can still use it.
        Hide();
        if (mPlayer != null) QZPopUpManager.Instance?.ShowPlayerReport(mPlayer.Id, DisplayName);
    }

    void OpenProfile()
    {
        Hide();
        if (mPlayer == null) return;
        var profile = new PlayerProfileInfo(isMyPlayer: false, mPlayer, game: null);
        QZPopUpManager.Instance?.ShowPlayerProfileInfoScreen(profile, (mPlayer as GamePlayer)?.Actor);
    }
}
