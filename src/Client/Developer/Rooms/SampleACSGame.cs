/*
 * Writes the events of a room to the log and the overlay through DebugView. While the component is
 * enabled, its handlers are attached to the GameplayEventSystem of the GameManager. Most handlers
 * don't use the event's own data but read the room's current state from gm, so they tell what
 * holds when the event arrives. OnGameEntered is the one handler that also sends something: a new
 * position for the local player.
 */
using Protocol.Rooms;
using VelMora.Tests;
using Acs = Protocol.Rooms.Acs;

namespace Client;

/// <summary>Sample for the events of an actor-component room: logs them, and moves the local player on entering a room.</summary>
public sealed class SampleACSGame : Component
{
    const int kTargetX = 40, kTargetY = 300, kRunning = 3;

    /// <summary>
    /// Set in OnEnabled, before any handler can run, and used again to detach the handlers.
    /// </summary>
    GameManager gm = null!;

    protected override void OnEnabled()
    {
        gm = GameManager.GetInstance();
        var events = gm.GameplayEventSystem;
        events.GameEntered += OnGameEntered;
        events.PlayerJoined += OnPlayerJoined;
        events.PlayerLeft += OnPlayerLeft;
        events.GameStatusChanged += OnGameStatusChanged;
        events.GameNextStatusChanged += OnGameNextStatusChanged;
        events.DPGStatusChanged += OnDPGStatusChanged;
        events.FILStatusChanged += OnFILStatusChanged;
    }

    protected override void OnDisabled() => RemoveListeners();

    /// <summary>
    /// Mirrors OnEnabled: a handler that is added there must be removed here, or it would run twice
    /// per event after the component is enabled again.
    /// </summary>
    void RemoveListeners()
    {
        var events = gm.GameplayEventSystem;
        events.GameEntered -= OnGameEntered;
        events.PlayerJoined -= OnPlayerJoined;
        events.PlayerLeft -= OnPlayerLeft;
        events.GameStatusChanged -= OnGameStatusChanged;
        events.GameNextStatusChanged -= OnGameNextStatusChanged;
        events.DPGStatusChanged -= OnDPGStatusChanged;
        events.FILStatusChanged -= OnFILStatusChanged;
    }

    void OnGameEntered(object? sender, EventData eventData)
    {
        var room = gm.GameData.State;
        // Comes before the check for the local player, so the status is logged even if there is
        // none.
        TellStatus(Ids.GAME, "game");
        if (room.MyPlayer() is not { } me) return;
        Tell($"My Player is {me.Type} {me.Id}");
        if (room.IsMyPlayerPlaying()) Tell("My Player is playing");
        if (room.IsMyPlayerSpectating()) Tell("My Player is spectating");
        foreach (var player in room.Players())
            if (player.Avatar() is { } avatar && player.PositionIndex() is { } place) Tell($"Player with name {avatar.DisplayName} spawning at{place.Index}");
        // Replaces the position component of the local player, addressed by its type and the
        // player's id. The target is fixed at x = 40, y = 300, wherever the player was.
        gm.SFS.UpdateComp(new Comp { Type = Types.POSITION, Id = me.Id, Data = new Acs.Position { x = kTargetX, y = kTargetY, animationState = kRunning } });
    }

    void OnPlayerJoined(object? sender, EventData eventData) => TellName("Player Joined is ", eventData);
    void OnPlayerLeft(object? sender, EventData eventData) => TellName("Player Left is ", eventData);
    void OnGameStatusChanged(object? sender, EventData eventData) => TellStatus(Ids.GAME, "game");
    void OnDPGStatusChanged(object? sender, EventData eventData) => TellStatus(Ids.DPG_STATUS, "party");
    void OnFILStatusChanged(object? sender, EventData eventData) => TellStatus(Ids.FIL_STATUS, "fil");

    /// <summary>
    /// Logs up to two lines. With STARTING and a timer only the second appears, with NONE only the
    /// first, and with any other next status and a timer both do.
    /// </summary>
    void OnGameNextStatusChanged(object? sender, EventData eventData)
    {
        var game = gm.GameData.State.Game();
        if (game.FindOne<Status>(Types.STATUS, Ids.GAME) is not { } status) return;
        // Despite the text, this is logged unless the game is about to start, even if there is no next status.
        if (status.NextStatus != Statuses.STARTING) Tell("Auto starting show timer");
        // Needs a timer as well as a next status, since the line tells the time left.
        if (status.NextStatus != Statuses.NONE && game.GetTimer(status.TimerId) is { } timer) Tell($"Next Game status {status.NextStatus} in {timer.TimeLeft}");
    }

    /// <summary>
    /// Looks up the status component with this id in the game. The name only goes into the text.
    /// Logs nothing if the game has no such status.
    /// </summary>
    void TellStatus(string id, string name)
    {
        if (gm.GameData.State.Game().FindOne<Status>(Types.STATUS, id) is { } status) Tell($"Current {name} status {status.CurrentStatus}");
    }

    /// <summary>
    /// Takes the actor from the event itself, not from the room's state. Logs nothing for an actor
    /// without an avatar.
    /// </summary>
    static void TellName(string what, EventData eventData)
    {
        if ((eventData.Data["actor"] as Actor).Avatar() is { } avatar) Tell(what + avatar.DisplayName);
    }

    static void Tell(string line) => DebugView.Log("[Sample] " + line);
}
