using System.Numerics;
using System.Text.Json.Nodes;
using Maps;
using Protocol;
using Protocol.Rooms;
using QZ.Core;
using RoomTask = Protocol.Rooms.Classic.Task;

namespace Client;

/// <summary>
/// Matches that share their rules, scenes and screens. The rest of the game knows them only by what this class answers;
/// whatever a family leaves out goes as in any match.
/// </summary>
public abstract class MatchFamily
{
    internal static WalkRules UsualWalk => MatchRules.Of<LobbyRules>().Walk;

    internal static readonly ReachRules NoReach = new(0, 0);

    protected static GameManager Game => GameManager.GetInstance();

    /// <summary>How fast people walk in the current room.</summary>
    public virtual WalkRules Walk => UsualWalk;

    /// <summary>How near one must be to the things of the map.</summary>
    public virtual ReachRules Reach => NoReach;

    /// <summary>What it plays, and what is always so there. No mode belongs to two families.</summary>
    public abstract IReadOnlyDictionary<GameMode, MatchTraits> Modes { get; }

    /// <summary>A scene of its own runs that needs no room: a lesson, an arena.</summary>
    public virtual bool IsPlayedAlone => false;

    /// <summary>Shows who plays with whom before the match begins.</summary>
    public virtual PopUp.Id? RevealScreen => null;

    /// <summary>Tells in a classic room who is who; shown by <see cref="PlayerRoleInfoUI"/>.</summary>
    public virtual RoleReveal? RoleReveal => null;

    /// <summary>How the round of a classic room or a party ended; shown by <see cref="GameEndScreen"/>.</summary>
    public virtual GameEndInfo? GameEnd => null;

    /// <summary>What somebody was or how far he got, for all to read once the match is over; null where all are alike.</summary>
    public virtual (string Name, Color Color)? RoleOf(Player player) => null;

    /// <summary>The results name those first who got farthest.</summary>
    public virtual int Reached(Player player) => 0;

    /// <summary>What shows how the match ended. It closes when those who played go on together.</summary>
    public virtual IReadOnlyList<PopUp.Id> ResultScreens => [];

    /// <summary>What opens in the middle of it: read behind the loading picture, so that nothing jerks then.</summary>
    public virtual IEnumerable<PopUp.Id> ScreensInMatch => ResultScreens;

    /// <summary>What opens and closes while it runs; whoever leaves meanwhile takes none of it home.</summary>
    public virtual IEnumerable<PopUp.Id> RoundScreens => [];

    /// <summary>Asked before a player leaves the running match; null where nobody would miss him.</summary>
    public virtual string? QuitQuestion => "QUIT_GAME_MSG";

    /// <summary>How far I got so far; null where nobody has a rank before the end, and leaving always counts as giving up.</summary>
    public virtual int? MyRank => null;

    /// <summary>My character stands in a match that runs.</summary>
    public virtual bool IsInMatch => false;

    /// <summary>What my figure takes of the world with his name, where banners must leave him free.</summary>
    public virtual Box? MyPlace => null;

    /// <summary>Everybody may walk about just now, unless a screen of his own holds him.</summary>
    public virtual bool LetsRoam => false;

    /// <summary>Something of the player's own lies over all the people, and wants his taps for itself.</summary>
    public virtual bool CoversPeople => false;

    /// <summary>Where somebody has dropped out the others must get at the floor soon.</summary>
    public virtual bool ClearsBodies => false;

    /// <summary>The nearest place where I could hide now, or the way out of a maze.</summary>
    public virtual Vector2? RefugeFrom(Vector2 here) => null;

    /// <summary>Such a panel would hide what I wait for, and may have to run to.</summary>
    public virtual bool HidesWayOut(Box panel) => false;

    /// <summary>On whom all hangs when my own tasks are done, while I can get to him.</summary>
    public virtual ClassicFigure? FriendToHelp => null;

    /// <summary>What the plans of the map show besides me.</summary>
    public virtual IEnumerable<MapSign> MapSigns => [];

    /// <summary>What I am dealt in this match, done or not.</summary>
    public virtual IReadOnlyList<RoomTask> MyTasks => Game.GameData.GetMyPlayer()?.Tasks ?? [];

    /// <summary>How much I have to do yet; null for who has nothing to do.</summary>
    public virtual int? TasksLeft => null;

    /// <summary>A line below the map.</summary>
    public virtual string MapNote => "";

    /// <summary>I can show an emote now.</summary>
    public virtual bool MayEmote => true;

    /// <summary>In which colour my emotes are offered; none: in that of my own figure.</summary>
    public virtual Color? EmoteColor => null;

    /// <summary>The colour of his side as I see it.</summary>
    public virtual Color ColorOf(Actor? player) => GameManager.GetSquardColor(player.PlayerIds()?.SquadId);

    /// <summary>Where the voice buttons stand from its start to its end; none: where they do in most matches.</summary>
    public virtual Vector2? VoiceButtons => null;

    /// <summary>What the settings can change while the match goes on.</summary>
    public virtual IMatchControls? Controls => null;

    /// <summary>Which tray on the settings' page of keys tells those of the running match.</summary>
    public virtual string KeysOnPage => "";

    /// <summary>Gifts go into pockets, each with a button of its own, instead of into the hand.</summary>
    public virtual bool HasPockets => false;

    /// <summary>Why I may not play a mode yet, or not with my hero; null if I may.</summary>
    public virtual string? Bars(GameMode mode) => null;

    /// <summary>Starts an event that is played alone; false for one that needs a room.</summary>
    public virtual bool PlayAlone(GameEventCustomData details) => false;

    /// <summary>
    /// Hears what the server tells a room of this family before everybody else, with the model of the room up to date.
    /// True: nobody else needs to look at it.
    /// </summary>
    public virtual bool HandleServerEvents(string cmd, KeyValues data) => false;

    /// <summary>Whoever leaves hears nothing more of the place.</summary>
    public virtual void StopAmbienceSound()
    {
    }

    /// <summary>Shows me how far I got, after I have left.</summary>
    public virtual void ShowRank()
    {
    }

    /// <summary>Nobody comes back into the last match: drops what was kept for that.</summary>
    public virtual void ForgetMatch()
    {
    }

    /// <summary>Collects what the events tell of a game that begins in the room, by the id of its status; null for somebody else's.</summary>
    public virtual RoundDataTracker? Track(string gameId, GameManager game, AcsEventSystem events, RoundDataTracker.RoundDataFetchedDel onRound) => null;

    /// <summary>The table with the plan tells where he is.</summary>
    public virtual bool IsOnTable(Player player) => true;

    /// <summary>Shows what a camera of the map sees; null: with my own eyes again.</summary>
    public virtual void LookFrom(MapFrame? camera)
    {
    }

    /// <summary>Adds to what drive mode tells of the match.</summary>
    public virtual void Report(JsonObject report)
    {
    }

    /// <summary>
    /// Commands of drive mode for these matches alone. Each is told the rest of its line,
    /// and yields null to wait for the next frame or the reason why it can't go on.
    /// </summary>
    public virtual IReadOnlyDictionary<string, Func<string, IEnumerable<string?>>> DriveCommands { get; } =
        new Dictionary<string, Func<string, IEnumerable<string?>>>();

    /// <summary>Lets my character play as a bot would, or gives it back; false if I have none.</summary>
    public virtual bool PlayByItself(bool on) => false;
}
