using System.Text.Json.Nodes;
using Protocol;
using Protocol.Rooms;

namespace Client;

/// <summary>
/// Matches that share their rules, scenes and screens. The rest of the game knows them only by what this class answers;
/// whatever a family leaves out goes as in any match.
/// </summary>
public abstract class MatchFamily
{
    protected static GameManager Game => GameManager.GetInstance();

    /// <summary>What it plays. No mode belongs to two families.</summary>
    public abstract IReadOnlyList<GameMode> Modes { get; }

    /// <summary>A scene of its own runs that needs no room: a lesson, an arena.</summary>
    public virtual bool IsPlayedAlone => false;

    /// <summary>Shows who plays with whom before the match begins.</summary>
    public virtual PopUp.Id? RevealScreen => null;

    /// <summary>Tells in a classic room who is who; shown by <see cref="PlayerRoleInfoUI"/>.</summary>
    public virtual RoleReveal? RoleReveal => null;

    /// <summary>How the round of a classic room or a party ended; shown by <see cref="GameEndScreen"/>.</summary>
    public virtual GameEndInfo? GameEnd => null;

    /// <summary>What shows how the match ended, in that order. The next lobby closes it.</summary>
    public virtual IReadOnlyList<PopUp.Id> ResultScreens => [];

    /// <summary>My character stands in a match that runs.</summary>
    public virtual bool IsInMatch => false;

    /// <summary>Into the next public match of a mode.</summary>
    public virtual void QuickPlay(GameMode mode) => Game.SFS.QuickPlay(mode, GameMap.NONE);

    /// <summary>Starts an event that is played alone; false for one that needs a room.</summary>
    public virtual bool PlayAlone(GameEventCustomData details) => false;

    /// <summary>
    /// Hears what the server tells a room of this family before everybody else, with the model of the room up to date.
    /// True: nobody else needs to look at it.
    /// </summary>
    public virtual bool HandleServerEvents(string cmd, KeyValues data) => false;

    /// <summary>Adds to what drive mode tells of the match.</summary>
    public virtual void Report(JsonObject report)
    {
    }

    /// <summary>Lets my character play as a bot would, or gives it back; false if I have none.</summary>
    public virtual bool PlayByItself(bool on) => false;
}
