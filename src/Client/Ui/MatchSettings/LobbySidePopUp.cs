using Protocol.Rooms;

namespace Client;

/// <summary>Base class for popups of a lobby that slide in from the side. They close when the connection is lost or the match is about to begin.</summary>
public abstract class LobbySidePopUp : PopUp
{
    [Field] protected Node m_screenRect = null!;
    [Field] protected float slideOffsetX = 10;
    [Field] protected float mSlideTime = 0.25f;
    [Field] protected bool mComesFromRight;
    [Field] protected Graphic? mDim;

    bool mIsLeaving;

    protected static GameManager Game => GameManager.GetInstance();

    float HiddenX
    {
        get
        {
            float distance = m_screenRect.Rect!.Size.X + slideOffsetX;
            return mComesFromRight ? distance : -distance;
        }
    }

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
        m_screenRect.Rect!.Position = m_screenRect.Rect.Position with { X = HiddenX };
        m_screenRect.Rect.SlideTo(x: 0, y: null, mSlideTime).With(Ease.Linear).InAppTime();
        mDim?.Alpha = 0;
        mDim?.FadeTo(1, mSlideTime).InAppTime();
    }

    public void Hide()
    {
        if (mIsLeaving || !this.IsAlive()) return;
        mIsLeaving = true;
        mDim?.FadeTo(0, mSlideTime).InAppTime();
        var sliding = m_screenRect.Rect!.SlideTo(HiddenX, y: null, mSlideTime).With(Ease.Linear).InAppTime();
        UIManager.Instance.CloseAfter(this, sliding);
    }

    /// <summary>Called when the popup closes after <see cref="Hide"/>.</summary>
    protected virtual void OnHidden() { }

    /// <summary>Closes the popup when the countdown begins in an actor-component room. For classic rooms <see cref="OnRoomEvent"/> does that.</summary>
    void OnLobbyStatus(object? sender, EventData gameEvent)
    {
        if (gameEvent.Data["status"] is Status { NextStatus: Statuses.STARTING }) Hide();
    }

    void OnRoomEvent(string eventName, CoreEvent? gameEvent)
    {
        bool isMatchStarting = gameEvent is GameStatusUpdatedEvent && Game.GameData.Game?.NextStatus != null;
        if (gameEvent is DisconnectedEvent || isMatchStarting) Hide();
    }
}
