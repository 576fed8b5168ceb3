using Protocol.Rooms;

namespace Client;

/// <summary>A popup of a lobby that slides in from the side, and goes when the room is lost or its match begins.</summary>
public abstract class LobbySidePopUp : PopUp
{
    [Field] protected Node m_screenRect = null!;
    [Field] protected float slideOffsetX = 10;
    [Field] protected float mSlideTime = 0.25f;
    [Field] protected bool mComesFromRight;
    [Field] protected Graphic? mDim;

    bool mIsLeaving;

    protected static GameManager Game => GameManager.GetInstance();

    float Away => (m_screenRect.Rect!.Size.X + slideOffsetX) * (mComesFromRight ? 1 : -1);

    protected override void OnEnabled()
    {
        Game.RaiseEvent += OnRoomEvent;
        Game.GameplayEventSystem.GameNextStatusChanged += OnLobbyStatus;
    }

    protected override void OnDisabled()
    {
        Game.RaiseEvent -= OnRoomEvent;
        Game.GameplayEventSystem.GameNextStatusChanged -= OnLobbyStatus;
    }

    public override void OnPop()
    {
        if (mIsLeaving) OnHidden();
        PopFinished();
    }

    public void Show()
    {
        mIsLeaving = false;
        m_screenRect.Rect!.Position = m_screenRect.Rect.Position with { X = Away };
        m_screenRect.Rect.SlideTo(0, null, mSlideTime).With(Ease.Linear).InAppTime();
        mDim?.Alpha = 0;
        mDim?.FadeTo(1, mSlideTime).InAppTime();
    }

    public void Hide()
    {
        if (mIsLeaving || !this.IsAlive()) return;
        mIsLeaving = true;
        mDim?.FadeTo(0, mSlideTime).InAppTime();
        UIManager.Instance.CloseAfter(this, m_screenRect.Rect!.SlideTo(Away, null, mSlideTime).With(Ease.Linear).InAppTime());
    }

    /// <summary>It has slid out and is about to close.</summary>
    protected virtual void OnHidden() { }

    /// <summary>The rooms of shooters and parties tell their countdown this way.</summary>
    void OnLobbyStatus(object? sender, EventData told)
    {
        if (told.Data["status"] is Status { NextStatus: Statuses.STARTING }) Hide();
    }

    void OnRoomEvent(string sender, CoreEvent? told)
    {
        if (told is DisconnectedEvent || (told is GameStatusUpdatedEvent && Game.GameData.Game?.NextStatus != null)) Hide();
    }
}
