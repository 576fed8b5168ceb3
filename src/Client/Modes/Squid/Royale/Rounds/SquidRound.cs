using Protocol.Rooms;

namespace Client;

/// <summary>Base class for a round in the playground or on the island. It is a component of the stage, which can be anywhere in the world.</summary>
public abstract class SquidRound : Component
{
    /// <summary>The round whose stage is loaded; null if there is none, e.g. while players roam the island.</summary>
    public static SquidRound? Current { get; private set; }

    RoundSpots? mSpots;

    /// <summary>The last status that the round knows. The room's status may have changed while the player was disconnected.</summary>
    GameStatus mStatus;

    protected static GameManager Game => GameManager.GetInstance();
    protected static Game? Room => Game.GameData.Game;
    protected static Player? Me => Game.GameData.GetMyPlayer();
    protected static SRPlayerController? MyFigure => Game.GetMySRPlayerController();
    protected static IEnumerable<SRPlayerController> Figures => Game.SRFigures();
    protected static RoundEliminations Eliminations => SRGameSceneManager.Instance!.Eliminations;

    /// <summary>True while the local player takes part in the round.</summary>
    protected static bool Plays => Me is { IsSpectator: false, IsAlive: true, IsEliminatedFromLastGame: false };

    /// <summary>Whether a player has got through the current round.</summary>
    public static bool IsThrough(Player? player) => player?.Tasks?.Exists(task => task.IsDone && task.Id == Util.GetSRTaskID()) == true;

    /// <summary>The players of this round, in the order of their spawn points.</summary>
    public static List<Player> Entered => [.. (Room?.PlayersInclGameEnd ?? []).Where(HasEntered).OrderBy(player => player.SpawnIndex)];

    /// <summary>Number of players who can get through; 0 in rounds without such a limit.</summary>
    public static int PlaceLimit
    {
        get
        {
            if (Room is not { SquidGameFlow: { } games } room) return 0;
            // In a duel, the winner gets through, not the first to finish.
            bool isDuel = room.CurrentSquidGame is SquidGameType.TUG_OF_WAR or SquidGameType.MARBLES;
            if (isDuel) return 0;
            return games.Find(game => game.Type == room.CurrentSquidGame)?.TotalWinners ?? 0;
        }
    }

    /// <summary>Number of players who can still get through; null if the round has no limit, or one that is high enough for all.</summary>
    public static int? PlacesLeft
    {
        get
        {
            if (PlaceLimit <= 0) return null;
            var all = Entered;
            if (PlaceLimit >= all.Count) return null;
            return Math.Max(0, PlacesAmong(all) - all.Count(IsThrough));
        }
    }

    /// <summary>Whether a player belongs to the round. Players who are eliminated in it still count while it is running.</summary>
    static bool HasEntered(Player player)
    {
        if (player is not { IsSpectator: false, IsEliminatedFromLastGame: false }) return false;
        return player.IsAlive || Room?.GameStatus == GameStatus.IN_PROGRESS;
    }

    /// <summary>Number of players who can get through in all. On the glass bridge, at least one survivor has to fail, unless only one is left.</summary>
    static int PlacesAmong(List<Player> all)
    {
        if (Room is not { CurrentSquidGame: SquidGameType.GLASS_BRIDGE }) return PlaceLimit;
        int alive = all.Count(player => player.IsAlive);
        return Math.Clamp(alive - 1, 1, PlaceLimit);
    }

    /// <summary>Extends the text of a rule by the number of players who can get through, if there is a limit.</summary>
    public static string WithPlaces(string rule)
    {
        bool isLimited = PlacesLeft is not null;
        return isLimited ? $"{rule} {ScriptLocalization.Format("FIRST_STAY_IN", PlaceLimit)}" : rule;
    }

    /// <summary>True if the players stand close together, so that names are shown only where they cover nobody.</summary>
    public virtual bool IsCrowded => false;

    /// <summary>True if names are shown below the feet. Above the head they would seem to belong to the next row, which stands close behind.</summary>
    public virtual bool NamesAtFeet => false;

    /// <summary>Factor for the size of the camera's view. A value above 1 keeps panels from covering players at the edge.</summary>
    public virtual float ViewScale => 1;

    /// <summary>True while the local player can show emotes.</summary>
    public virtual bool LetsEmote => true;

    /// <summary>True while the local player's own task covers the figures and takes all taps, as the biscuit does.</summary>
    public virtual bool CoversPeople => false;

    /// <summary>True while the round shows the time itself.</summary>
    public virtual bool HasOwnClock => false;

    /// <summary>
    /// True while the round itself moves the local player. The room's corrections of the position are ignored then, since they may come late and would
    /// interrupt a step. Doesn't count for ghosts, who always walk freely.
    /// </summary>
    public virtual bool MovesLocalPlayer => false;

    /// <summary>True if players who are eliminated, or who leave the match, leave a dead body.</summary>
    public virtual bool LeavesBodies => true;

    /// <summary>True if dead bodies disappear after some seconds, to clear the ground.</summary>
    public virtual bool ClearsBodies => false;

    /// <summary>True if the round places all figures itself, whatever positions the room has.</summary>
    public virtual bool CarriesPeople => false;

    /// <summary>True if nobody counts as eliminated before the round is decided.</summary>
    public virtual bool EndsForAllAtOnce => false;

    /// <summary>True while the local player's figure is marked, so that it stands out from the others.</summary>
    public virtual bool MarksMe => !CarriesPeople;

    /// <summary>True if a countdown is shown before the round.</summary>
    public virtual bool CountsDown => true;

    /// <summary>Distance of the countdown to the right of the screen's middle, for rounds in which it would cover the players there.</summary>
    public virtual float CountDownAside => 0;
    public virtual Color CountDownColor => SquidColors.CountDown;

    /// <summary>True if the client reports the start of the round's task to the room.</summary>
    public virtual bool StartsTask => true;

    /// <summary>The idle animation of a player in this round.</summary>
    /// <param name="isOut">True if the player has failed the round but isn't eliminated.</param>
    public virtual string IdleClip(bool isOut) => SquidClips.IdleAnimKey;

    protected override void OnEnabled()
    {
        Current = this;
        mStatus = Room?.GameStatus ?? GameStatus.NONE;
        // Changes of the previous round may never be confirmed. They no longer matter, since the room has sent new data for this round.
        Game.SFS.UnconfirmedChanges = 0;
        Game.RaiseEvent += ListenToEvents;
    }

    protected override void OnDisabled()
    {
        Game.RaiseEvent -= ListenToEvents;
        if (Current == this) Current = null;
    }

    /// <summary>The spawn points of the stage.</summary>
    public RoundSpots Spots => mSpots ??= Node.Get<RoundSpots>()!;

    /// <summary>The direction in which a player looks from a position. By default, players look towards the middle of the stage.</summary>
    public virtual Direction LooksFrom(Player player, Vector2 place) => place.X < Node.WorldPosition.X ? Direction.RIGHT : Direction.LEFT;

    /// <summary>
    /// Position at which a player's figure appears: the player's current one while the round is running, else the spawn point. In the tug of war, always the
    /// spawn point.
    /// </summary>
    public virtual Vector2 CurrentPosition(Player player)
    {
        // The spawn points must be assigned even if this player appears elsewhere. In the marbles round, for example, they decide on which side each player
        // stands.
        Spots.AssignSpawnPoints();
        bool usesRoomPosition = Room is { GameStatus: GameStatus.IN_PROGRESS, CurrentSquidGame: not SquidGameType.TUG_OF_WAR };
        if (usesRoomPosition && player.Position is { } at) return new(at.GetPosX(), at.GetPosY());
        return Spots.GetSpawnPos(player);
    }

    /// <summary>Whether the local player can walk freely.</summary>
    public virtual bool AllowsWalking(Player? me) => false;

    /// <summary>Called when the room has sent a position for another player's figure, before the figure moves.</summary>
    public virtual void OnRoomPosition(SRPlayerController figure, Vector2 roomPosition)
    {
    }

    /// <summary>Position for another player's figure when the room has sent one; null to leave the figure where it is.</summary>
    public virtual Vector2? PositionFor(SRPlayerController figure, Vector2 roomPosition) => roomPosition;

    /// <summary>Scale of another player's figure. Those who wait in a crowd may be smaller.</summary>
    public virtual float SizeOf(SRPlayerController other) => 1;

    /// <summary>Called every frame while the local player isn't a ghost.</summary>
    public virtual void OnPlayerFrame(SRPlayerController me)
    {
    }

    /// <summary>Plays for the local player. Called every frame by the autopilot.</summary>
    public abstract void PlayForMe();

    protected virtual void OnStatus(GameStatus status)
    {
    }

    /// <summary>Called after a full state, to restore the round from the room's data.</summary>
    protected virtual void OnFullState()
    {
    }

    protected virtual void ListenToEvents(string name, CoreEvent? gameEvent)
    {
        // After a reconnect the next round may already have taken the place of this round.
        bool isReplaced = Current != null && Current != this;
        if (isReplaced || Room is not { } room) return;
        switch (gameEvent)
        {
            case GameStatusUpdatedEvent:
                OnStatus(room.GameStatus);
                mStatus = room.GameStatus;
                break;
            case FullStateRefreshEvent:
                // The status may have changed while the player was disconnected.
                if (room.GameStatus != mStatus) OnStatus(room.GameStatus);
                mStatus = room.GameStatus;
                OnFullState();
                break;
        }
    }
}
