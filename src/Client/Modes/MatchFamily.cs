using System.Numerics;
using System.Text.Json.Nodes;
using Maps;
using Protocol;
using Protocol.Rooms;
using QZ.Core;
using RoomTask = Protocol.Rooms.Classic.Task;

namespace Client;

/// <summary>
/// Base class for a group of modes that share rules, scenes and screens. The rest of the game asks the family instead of
/// the mode itself. The defaults suit most modes.
/// </summary>
public abstract class MatchFamily
{
    internal static WalkRules UsualWalk => MatchRules.Of<LobbyRules>().Walk;

    internal static readonly ReachRules NoReach = new(0, 0);

    protected static GameManager Game => GameManager.GetInstance();

    /// <summary>Walking speeds in the current room. Characters in shooter matches have speeds of their own.</summary>
    public virtual WalkRules Walk => UsualWalk;

    /// <summary>Greatest distances at which a player can use objects of the map or reach other players.</summary>
    public virtual ReachRules Reach => NoReach;

    /// <summary>The modes of this family with their fixed traits. No mode belongs to two families.</summary>
    public abstract IReadOnlyDictionary<GameMode, MatchTraits> Modes { get; }

    /// <summary>True while a scene runs that needs no room, such as a tutorial or an arena.</summary>
    public virtual bool IsPlayedAlone => false;

    /// <summary>The screen that introduces the players before the match; null if there is none, or if <see cref="PlayerRoleInfoUI"/> introduces them.</summary>
    public virtual PopUp.Id? RevealScreen => null;

    /// <summary>Tells players their roles, or introduces the next game; shown by <see cref="PlayerRoleInfoUI"/>.</summary>
    public virtual RoleReveal? RoleReveal => null;

    /// <summary>How a match in a classic room or a Pool Party has ended, for <see cref="GameEndScreen"/>; null in other modes.</summary>
    public virtual GameEndInfo? GameEnd => null;

    /// <summary>The role of a player, or how far they got, as the results show it; null if they show neither.</summary>
    public virtual (string Name, Color Color)? RoleOf(Player player) => null;

    /// <summary>How far a player got. The results list players with a higher value first.</summary>
    public virtual int Reached(Player player) => 0;

    /// <summary>The screens that show how the match ended.</summary>
    public virtual IReadOnlyList<PopUp.Id> ResultScreens => [];

    /// <summary>The screens that are loaded behind the loading screen, since loading them during the match would make the game stutter.</summary>
    public virtual IEnumerable<PopUp.Id> ScreensInMatch => ResultScreens;

    /// <summary>Screens of the running match that are closed when the home screen opens, in addition to <see cref="ResultScreens"/>.</summary>
    public virtual IEnumerable<PopUp.Id> RoundScreens => [];

    /// <summary>The question that a player must confirm to leave the running match; null if they can leave at once.</summary>
    public virtual string? QuitQuestion => "QUIT_GAME_MSG";

    /// <summary>The rank that the local player gets by leaving the running match now. Null if there is none: leaving then counts as quitting.</summary>
    public virtual int? MyRank => null;

    /// <summary>True while the match is loaded and being played, so not during a meeting.</summary>
    public virtual bool IsInMatch => false;

    /// <summary>
    /// Area of the world that the local player's character and name take up. Banners always avoid it. If it is null, they avoid the player's figure only while
    /// no screen is open.
    /// </summary>
    public virtual Box? MyPlace => null;

    /// <summary>True while everybody may walk around the map of a hidden-role match or the island, unless a screen stops them.</summary>
    public virtual bool AllowsWalking => false;

    /// <summary>True while something that the local player works on covers all figures. Taps then don't open the players' cards.</summary>
    public virtual bool CoversFigures => false;

    /// <summary>True if the bodies of eliminated players soon disappear, because others need the floor beneath them.</summary>
    public virtual bool ClearsBodies => false;

    /// <summary>
    /// Returns the position to which an arrow should lead the local player: the exit of the maze, the hatch in the prison cell while it is out of sight, or the
    /// nearest free hiding place. Null if no arrow is needed.
    /// </summary>
    public virtual Vector2? RefugeFrom(Vector2 here) => null;

    /// <summary>Whether a panel would cover an exit that the local player is waiting for.</summary>
    public virtual bool HidesWayOut(Box panel) => false;

    /// <summary>The last ally who still has tasks, to whom an arrow leads once the local player's own tasks are done; null if there is none.</summary>
    public virtual ClassicFigure? FriendToHelp => null;

    /// <summary>What the maps show besides the local player.</summary>
    public virtual IEnumerable<MapSign> MapSigns => [];

    /// <summary>The tasks that the local player was given in this match, done or not.</summary>
    public virtual IReadOnlyList<RoomTask> MyTasks => Game.GameData.GetMyPlayer()?.Tasks ?? [];

    /// <summary>Number of tasks that the local player still has to do; null for players without tasks.</summary>
    public virtual int? TasksLeft => null;

    /// <summary>A text below the map.</summary>
    public virtual string MapNote => "";

    /// <summary>True if the local player can show an emote now.</summary>
    public virtual bool MayEmote => true;

    /// <summary>The colour in which the local player's emotes are offered; null for the colour of their figure.</summary>
    public virtual Color? EmoteColor => null;

    /// <summary>The colour of a player's team, as the local player sees it.</summary>
    public virtual Color ColorOf(Actor? player) => GameManager.GetSquardColor(player.PlayerIds()?.SquadId);

    /// <summary>Position of the voice chat buttons during the match; null for the usual one.</summary>
    public virtual Vector2? VoiceButtons => null;

    /// <summary>What the settings can change while the match is running.</summary>
    public virtual IMatchControls? Controls => null;

    /// <summary>Name of the panel on the controls page of the settings that lists the keys of the running match.</summary>
    public virtual string KeysPanel => "";

    /// <summary>True if power-ups go into slots with a button each, instead of being carried one at a time.</summary>
    public virtual bool HasPowerUpSlots => false;

    /// <summary>Why the local player can't play a mode yet, or not with their present hero; null if they can.</summary>
    public virtual string? LockReason(GameMode mode) => null;

    /// <summary>Starts an event that is played alone. Returns false if the event needs a room.</summary>
    public virtual bool PlayAlone(GameEventCustomData details) => false;

    /// <summary>
    /// Handles a message of the server if it belongs to these modes. The data of the room is already up to date.
    /// Returns true if no other code needs to handle the message.
    /// </summary>
    public virtual bool HandleServerEvents(string cmd, KeyValues data) => false;

    public virtual void StopAmbienceSound()
    {
    }

    /// <summary>Shows the results of a local player who leaves the running match with a rank.</summary>
    public virtual void ShowRank()
    {
    }

    /// <summary>Deletes what was stored for a rejoin of the last match.</summary>
    public virtual void ForgetMatch()
    {
    }

    /// <summary>Creates the tracker that collects analytics data of a game in the room. Returns null if the game belongs to another family.</summary>
    public virtual RoundDataTracker? Track(string gameId, GameManager game, AcsEventSystem events, RoundDataTracker.RoundDataFetchedDel onRound) => null;

    /// <summary>Whether the player is counted on the map that shows how many players are in each room (<see cref="AdminScreen"/>).</summary>
    public virtual bool IsOnAdminMap(Player player) => true;

    /// <summary>Shows what a camera of the map sees. Null returns to the player's own surroundings.</summary>
    public virtual void LookFrom(MapFrame? camera)
    {
    }

    /// <summary>Adds the state of the match to the report of drive mode.</summary>
    public virtual void Report(JsonObject report)
    {
    }

    /// <summary>
    /// Commands that drive mode has only for these matches. Each command receives the rest of its line. It yields null to wait for
    /// the next frame, or the reason why the command has failed.
    /// </summary>
    public virtual IReadOnlyDictionary<string, Func<string, IEnumerable<string?>>> DriveCommands { get; } =
        new Dictionary<string, Func<string, IEnumerable<string?>>>();

    /// <summary>Lets a bot play the local player's character, or gives the control back. Returns false if that isn't possible.</summary>
    public virtual bool SetAutopilot(bool on) => false;
}
