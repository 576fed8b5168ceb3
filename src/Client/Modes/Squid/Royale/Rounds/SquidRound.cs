using Protocol.Rooms;

namespace Client;

/// <summary>The stage of one round, with what the match asks of it. It may stand anywhere in the world.</summary>
public abstract class SquidRound : Component
{
    /// <summary>The one that is played now.</summary>
    public static SquidRound? Current { get; private set; }

    RoundSpots? mSpots;

    /// <summary>The last of which this round has heard: during a break it may miss some.</summary>
    GameStatus mStatus;

    protected static GameManager Game => GameManager.GetInstance();
    protected static Game? Room => Game.GameData.Game;
    protected static Player? Me => Game.GameData.GetMyPlayer();
    protected static SRPlayerController? MyFigure => Game.GetMySRPlayerController();
    protected static IEnumerable<SRPlayerController> Figures => Game.SRFigures();
    protected static RoundEliminations Eliminations => SRGameSceneManager.Instance!.Eliminations;

    /// <summary>I am in it and not just looking on.</summary>
    protected static bool Plays => Me is { IsSpectator: false, IsAlive: true, IsEliminatedFromLastGame: false };

    /// <summary>He has got through the round that is played now.</summary>
    public static bool IsThrough(Player? player) => player?.Tasks?.Exists(task => task.IsDone && task.Id == Util.GetSRTaskID()) == true;

    /// <summary>Who is in this round, in the order of their places.</summary>
    public static List<Player> Entered => [.. (Game.GameData.Game?.PlayersInclGameEnd ?? [])
        .Where(player => player is { IsSpectator: false, IsEliminatedFromLastGame: false } && (player.IsAlive || Room?.GameStatus == GameStatus.IN_PROGRESS))
        .OrderBy(player => player.SpawnIndex)];

    /// <summary>How many go on, where the first are enough; else 0.</summary>
    public static int MayStay => Room is { CurrentSquidGame: not (SquidGameType.TUG_OF_WAR or SquidGameType.MARBLES), SquidGameFlow: { } games } room
        ? games.Find(game => game.Type == room.CurrentSquidGame)?.TotalWinners ?? 0 : 0;

    /// <summary>How many of them are still to be had; null where there is one for everybody.</summary>
    public static int? PlacesLeft => MayStay > 0 && Entered is var all && MayStay < all.Count ? Math.Max(0, PlacesAmong(all) - all.Count(IsThrough)) : null;

    /// <summary>On the bridge the last one stays behind, however many have fallen.</summary>
    static int PlacesAmong(List<Player> all) => Room is { CurrentSquidGame: SquidGameType.GLASS_BRIDGE }
        ? Math.Clamp(all.Count(player => player.IsAlive) - 1, 1, MayStay) : MayStay;

    /// <summary>Adds to a rule how many go on.</summary>
    public static string WithPlaces(string rule) => PlacesLeft is null ? rule : $"{rule} {ScriptLocalization.Format("FIRST_STAY_IN", MayStay)}";

    /// <summary>Everybody stands close together, and a name is shown only where it hides nobody.</summary>
    public virtual bool IsCrowded => false;

    /// <summary>Rows stand so close behind each other that a name above a head would seem to belong to the feet in front of which it lies.</summary>
    public virtual bool NamesAtFeet => false;

    /// <summary>How much farther off than elsewhere the camera stands, so that no panel lies on those at the edge.</summary>
    public virtual float Distance => 1;

    /// <summary>My hands are free for a gesture.</summary>
    public virtual bool LetsEmote => true;

    /// <summary>Something of mine lies over all the people, and wants my taps for itself.</summary>
    public virtual bool CoversPeople => false;

    /// <summary>It shows its time itself.</summary>
    public virtual bool HasOwnClock => false;

    /// <summary>It moves me from place to place itself, and a line that is late by a moment must not break off a step.</summary>
    public virtual bool LeadsMe => false;

    /// <summary>Whoever drops out here stays lying about.</summary>
    public virtual bool LeavesBodies => true;

    /// <summary>But not for long, where other things lie too.</summary>
    public virtual bool ClearsBodies => false;

    /// <summary>The figures stand where it puts them, whatever the room says.</summary>
    public virtual bool CarriesPeople => false;

    /// <summary>Nobody is out before all is decided, however it looks.</summary>
    public virtual bool EndsForAllAtOnce => false;

    /// <summary>I stand among others on the ground, and want to be found.</summary>
    public virtual bool MarksMe => !CarriesPeople;

    /// <summary>3, 2, 1 is shown before it.</summary>
    public virtual bool CountsDown => true;

    /// <summary>So far beside the middle, where those are seen whom it counts in.</summary>
    public virtual float CountDownAside => 0;
    public virtual Color CountDownColor => SquidColors.CountDown;

    /// <summary>The room is told that I have begun.</summary>
    public virtual bool StartsTask => true;

    /// <summary>How somebody stands about in it.</summary>
    /// <param name="isOut">He has had his chance, but may stay.</param>
    public virtual string IdleClip(bool isOut) => SquidClips.IdleAnimKey;

    protected override void OnEnabled()
    {
        Current = this;
        mStatus = Room?.GameStatus ?? GameStatus.NONE;
        // Not every word of mine in the last round was answered, and what I am in this one the room has told me.
        Game.SFS.CustomDataOnItsWay = 0;
        Game.RaiseEvent += ListenToEvents;
    }

    protected override void OnDisabled()
    {
        Game.RaiseEvent -= ListenToEvents;
        if (Current == this) Current = null;
    }

    /// <summary>Where everybody begins.</summary>
    public RoundSpots Spots => mSpots ??= Node.Get<RoundSpots>()!;

    /// <summary>Where he looks from his place: to the middle of the stage, wherever that stands.</summary>
    public virtual Direction LooksFrom(Player player, Vector2 place) => place.X < Node.WorldPosition.X ? Direction.RIGHT : Direction.LEFT;

    /// <summary>Whoever comes in late finds everybody, himself too, where he has got to.</summary>
    public virtual Vector2 PlaceNow(Player player)
    {
        var start = Spots.GetSpawnPos(player);
        return Room is { GameStatus: GameStatus.IN_PROGRESS, CurrentSquidGame: not SquidGameType.TUG_OF_WAR } && player.Position is { } at
            ? new(at.GetPosX(), at.GetPosY()) : start;
    }

    /// <summary>Whether I may walk about as I like.</summary>
    public virtual bool LetsWalk(Player? me) => false;

    /// <summary>Where somebody else's figure goes when the room says that he is there; null to leave it.</summary>
    public virtual Vector2? PlaceOf(SRPlayerController figure, Vector2 said) => said;

    /// <summary>How large somebody else looks; who waits in a crowd is smaller than who plays.</summary>
    public virtual float SizeOf(SRPlayerController other) => 1;

    /// <summary>Every frame while I am in.</summary>
    public virtual void Watch(SRPlayerController me)
    {
    }

    /// <summary>Every frame while my character plays by itself.</summary>
    public abstract void PlayForMe();

    protected virtual void OnStatus(GameStatus status)
    {
    }

    /// <summary>After a break all is set anew from the room.</summary>
    protected virtual void OnFullState()
    {
    }

    protected virtual void ListenToEvents(string name, CoreEvent? told)
    {
        // After a break the next one may just have taken its place.
        if (Current is { } now && now != this) return;
        if (Room is not { } room || told is not (GameStatusUpdatedEvent or FullStateRefreshEvent)) return;
        if (told is GameStatusUpdatedEvent || room.GameStatus != mStatus) OnStatus(room.GameStatus);
        mStatus = room.GameStatus;
        if (told is FullStateRefreshEvent) OnFullState();
    }
}
