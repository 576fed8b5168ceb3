using Client;
using Protocol.Rooms;

namespace QZ_MiniTasks;

/// <summary>Base class for mini-games in which two players fix a sabotage together. Each of them holds down a spot at one of two locations.</summary>
public abstract class HeldByTwo : QZMiniTaskBaseDetails
{
    [Field] Sound mHandPlacedClip = null!, mHandRemovedClip = null!;

    bool mIsHeld, mIsFixed;

    protected string? mCurrentTaskLocationId { get; private set; }

    /// <summary>Ids of the two locations.</summary>
    protected abstract (string First, string Second) Places { get; }

    static GameManager Game => GameManager.GetInstance();

    protected override void OnEnabled()
    {
        mIsHeld = mIsFixed = false;
        // The mini-game may open at the other location this time.
        mCurrentTaskLocationId = null;
        ShowReleased(wasHeld: false);
        Host.OnMiniTaskStarted += SetLocationId;
        Game.RaiseEvent += OnGameEvent;
    }

    protected override void OnDisabled()
    {
        Game.RaiseEvent -= OnGameEvent;
        if (QZ_MiniTasksManager.mInstance is { } host) host.OnMiniTaskStarted -= SetLocationId;
        Relay(isDown: false);
    }

    public void SetLocationId(string? locationId)
    {
        mCurrentTaskLocationId = locationId;
        // The player may already hold the spot before the panel has finished opening.
        if (mIsHeld) Relay(isDown: true);
    }

    public void Hold()
    {
        mIsHeld = true;
        Relay(isDown: true);
        var other = mCurrentTaskLocationId == Places.First ? Places.Second : Places.First;
        var byBoth = Game.GameData.Game is { } room && PlayerCustomData.DidSomeoneTouchLocation(room.Players, other);
        // Once both spots are held, the sabotage is fixed, which has a sound of its own.
        if (!byBoth) QZ_SoundManager.Instance.PlayAudioClip(mHandPlacedClip);
        ShowHeld(byBoth);
    }

    public void LetGo()
    {
        mIsHeld = false;
        Relay(isDown: false);
        // Once the sabotage is fixed, letting go doesn't matter: nobody is asked to hold again, and the final sound goes on.
        if (mIsFixed) return;
        QZ_SoundManager.Instance.PlayAudioClip(mHandRemovedClip);
        ShowReleased(wasHeld: true);
    }

    /// <summary>Called when the room reports that the sabotage is fixed.</summary>
    public abstract void OnTaskCompeleted();

    protected abstract void ShowReleased(bool wasHeld);
    protected abstract void ShowHeld(bool byBoth);

    /// <summary>Reports to the room whether the player holds down the spot at a location.</summary>
    protected abstract void Relay(SFSManager sfs, string location, bool isDown);

    void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is not SabotageFixedEvent) return;
        mIsFixed = true;
        OnTaskCompeleted();
    }

    void Relay(bool isDown)
    {
        if (Game.GameData.Game is null) return;
        // The location isn't known until the panel has opened. An empty one counts as no spot.
        Relay(Game.SFS, mCurrentTaskLocationId ?? "", isDown);
    }
}
