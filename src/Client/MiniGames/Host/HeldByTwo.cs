using Client;
using Protocol.Rooms;

namespace QZ_MiniTasks;

/// <summary>A repair that takes two players: each holds down one of two places at the same time.</summary>
public abstract class HeldByTwo : QZMiniTaskBaseDetails
{
    [Field] Sound mHandPlacedClip = null!, mHandRemovedClip = null!;

    bool mIsHeld, mIsMended;

    protected string? mCurrentTaskLocationId { get; private set; }

    /// <summary>The location ids of both places.</summary>
    protected abstract (string First, string Second) Places { get; }

    static GameManager Game => GameManager.GetInstance();

    protected override void OnEnabled()
    {
        mIsHeld = mIsMended = false;
        // it may open at the other place this time
        mCurrentTaskLocationId = null;
        ShowReleased(false);
        Host.OnMiniTaskStarted += SetLocationId;
        Game.RaiseEvent += OnGameEvent;
    }

    protected override void OnDisabled()
    {
        Game.RaiseEvent -= OnGameEvent;
        if (QZ_MiniTasksManager.mInstance is { } host) host.OnMiniTaskStarted -= SetLocationId;
        Relay(false);
    }

    public void SetLocationId(string? locationId)
    {
        mCurrentTaskLocationId = locationId;
        // the hand may be quicker than the panel
        if (mIsHeld) Relay(true);
    }

    public void Hold()
    {
        mIsHeld = true;
        Relay(true);
        var other = mCurrentTaskLocationId == Places.First ? Places.Second : Places.First;
        var byBoth = Game.GameData.Game is { } room && PlayerCustomData.DidSomeoneTouchLocation(room.Players, other);
        // with both hands down the repair itself is the answer
        if (!byBoth) QZ_SoundManager.Instance.PlayAudioClip(mHandPlacedClip);
        ShowHeld(byBoth);
    }

    public void LetGo()
    {
        mIsHeld = false;
        Relay(false);
        // both still hold when it is done: neither is asked to hold again, and the applause is heard
        if (mIsMended) return;
        QZ_SoundManager.Instance.PlayAudioClip(mHandRemovedClip);
        ShowReleased(true);
    }

    /// <summary>Both places were held long enough for the room to notice.</summary>
    public abstract void OnTaskCompeleted();

    protected abstract void ShowReleased(bool wasHeld);
    protected abstract void ShowHeld(bool byBoth);
    protected abstract void Relay(SFSManager sfs, string location, bool isDown);

    void OnGameEvent(string name, CoreEvent? told)
    {
        if (told is not SabotageFixedEvent) return;
        mIsMended = true;
        OnTaskCompeleted();
    }

    void Relay(bool isDown)
    {
        if (Game.GameData.Game is not null) Relay(Game.SFS, mCurrentTaskLocationId ?? "", isDown);
    }
}
