using Maps;
using Protocol.Rooms;
using RoomTask = Protocol.Rooms.Classic.Task;

namespace Client;

/// <summary>
/// Arrows round me: to my tasks or a friend whom I can help, red ones to what must be repaired or guarded,
/// and a green one to where I can hide, or out of a maze or a cell.
/// </summary>
public sealed class TaskHelpArrows : Component
{
    const float fXX = 9.5f, fYY = 5, kNear = 2.3f, kSlides = 0.2f, kBefore = 1.3f, kAbove = 0.5f, kFirstAfter = 5, kInsideEdge = 1.1f, kInMaze = 1.8f;

    /// <summary>By then whoever did something there is gone.</summary>
    const float kTrailLasts = 12;

    const double kLooksEvery = 0.3;

    /// <summary>Nearer to each other two arrows cover their words.</summary>
    const float kApart = 1.8f;

    /// <summary>Half an arrow, and how far it steps back from somebody, as a share of the way.</summary>
    const float kHalf = 0.45f, kStep = 0.05f;

    /// <summary>He sees the place, and who is still about.</summary>
    const float kThere = 4.5f;

    /// <summary>So far to the side and up from my feet an arrow with its word leaves me free.</summary>
    static readonly Vector2 sBesideMe = new(2.6f, 3.7f);

    [Field] Template prfb_ArrowGold = null!, prfb_ArrowWhite = null!;
    [Field] Template? mArrowGreen;

    /// <summary>How far from me they stay while their target is out of sight.</summary>
    [Field] Vector2 mRing = new(fXX, fYY);

    readonly Dictionary<Aim, Arrow> dicArrow = [];
    readonly WayGuide mGuide = new();
    double mShownFrom, mTrailUntil, mRefugeAgain;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Tasks are told apart by their ids; of all else there is one.</summary>
    readonly record struct Aim(AimKind Kind, string Task = "");

    enum AimKind { Task, Cell, Trail, Refuge, Friend }

    static readonly Aim sCell = new(AimKind.Cell), sTrail = new(AimKind.Trail), sRefuge = new(AimKind.Refuge), sFriend = new(AimKind.Friend);

    sealed class Arrow
    {
        public required Node Node;
        public required Vector2 Target;

        /// <summary>Where the way there turns next, for whom a straight line would lead against a wall.</summary>
        public Vector2? Turn;
        public double LooksAgain;
        public bool IsStraight => Turn is not { } turn || Vector2.Distance(turn, Target) < kNear;

        /// <summary>It points past the edge of the picture: when its target comes into sight, it slides in.</summary>
        public bool ArrowMoveToIn = true;
        public double SlidesUntil;
    }

    public void Show(Player me, List<RoomTask> tasks, List<RoomTask> fixes)
    {
        var wanted = new Dictionary<Aim, (Vector2 At, bool IsTask)>();
        if (me is { IsDead: false, IsSpectator: false } && MatchTraits.Current.PointsToTasks && Game.GameData.Game?.GameStatus == GameStatus.IN_PROGRESS)
        {
            foreach (var thing in ActionableObjectManager.gameTaskList)
            {
                var at = thing.Node.WorldPosition;
                if (tasks.Exists(task => task.Enabled && task.Id == thing.sTaskId)) wanted.TryAdd(new(AimKind.Task, thing.sTaskId), (at, true));
                if (fixes.Exists(fix => fix.Id == thing.sTaskId)) wanted.TryAdd(new(AimKind.Task, thing.sTaskId + thing.sLocationId), (at, false));
            }
            if (CellOf(me) is { } cell) wanted.Add(sCell, (cell, !me.IsDevil));
            LookAround();
        }
        // who is out or sits at the table follows nobody
        else Delete(sTrail);
        // all other kinds come and go by themselves
        foreach (var aim in dicArrow.Keys.Where(aim => aim.Kind is AimKind.Task or AimKind.Cell && !wanted.ContainsKey(aim)).ToList()) Delete(aim);
        foreach (var (aim, (at, isTask)) in wanted) Add(aim, at, LooksOf(isTask));
    }

    /// <summary>Something has just happened there: for a while an arrow leads to it.</summary>
    public void Follow(Vector2 place)
    {
        Delete(sTrail);
        Add(sTrail, place, LooksOf(isTask: true));
        mTrailUntil = Clock.AppNow + kTrailLasts;
    }

    /// <summary>
    /// Cops have no tasks, but a cell to guard: while somebody sits there, or has just been let out. A robber without any left has friends to free.
    /// </summary>
    public static Vector2? CellOf(Player me) => MatchTraits.Current.Hunters == HunterKind.Cops && (me.IsDevil || me.AllTasksDone)
        && Game.GameData.Game?.Players.Exists(player => !player.IsDevil && (player.IsCaptured || (me.IsDevil && player.IsInvincible))) == true
        ? MapThings.Layout?.MazeDoor?.Hold.Middle : null;

    public void AddArrrowToPos(string sTaskId, Vector2 toPos, bool isTaskArrow) => Add(new(AimKind.Task, sTaskId), toPos, LooksOf(isTaskArrow));

    /// <summary>First a look at the house, then at the work.</summary>
    public void LookAround()
    {
        if (mShownFrom == 0) mShownFrom = Clock.AppNow + kFirstAfter;
    }

    Template LooksOf(bool isTask) => isTask ? prfb_ArrowGold : prfb_ArrowWhite;

    void Add(Aim aim, Vector2 to, Template looks)
    {
        if (dicArrow.ContainsKey(aim)) return;
        var node = looks.Make();
        node.Scale = default;
        if (WordOf(aim.Kind) is { } word) node.GetBelow<ArrowSign>()?.Text = word;
        dicArrow.Add(aim, new Arrow { Node = node, Target = to });
    }

    /// <summary>Of what no list names.</summary>
    static string? WordOf(AimKind kind) => kind switch
    {
        AimKind.Cell => ScriptLocalization.Get("ARROW_cell"),
        AimKind.Trail => ScriptLocalization.Get("ARROW_trail"),
        AimKind.Friend when MatchFamilies.Current?.FriendToHelp?.Player is { } friend => ClassicLooks.NameOf(friend, 14),
        _ => null,
    };

    /// <summary>To what doesn't stay where it is, as long as it is there.</summary>
    void Lead(Aim aim, Vector2? to, Template? looks)
    {
        if (to is not { } place) Delete(aim);
        else if (dicArrow.TryGetValue(aim, out var arrow)) arrow.Target = place;
        else if (looks is not null) Add(aim, place, looks);
    }

    public void DeleteAllArrrow()
    {
        foreach (var aim in dicArrow.Keys.ToList()) Delete(aim);
        mShownFrom = 0;
    }

    public void DeleteArrrowByTaskId(string sTaskId) => Delete(new(AimKind.Task, sTaskId));

    void Delete(Aim aim)
    {
        if (dicArrow.Remove(aim, out var arrow)) arrow.Node.Destroy();
    }

    protected override void OnLateFrame()
    {
        var player = Game.GameData.GetMyPlayer();
        var isOnMap = Clock.AppNow >= mShownFrom && Game.PlayerCanvasMode == PlayerCanvasMode.eInGameMap && Camera.Main is not null;
        var isRacing = Game.GameData.Game?.MazeState?.Has(player?.Id) == true;
        var isFree = !isRacing && player is { IsCaptured: false };
        if (Game.GetMyClassicFigure() is not { } me) return;
        if (dicArrow.TryGetValue(sTrail, out var trail)
            && (Clock.AppNow >= mTrailUntil || (trail.IsStraight && Vector2.Distance(trail.Target, me.Node.WorldPosition) < kThere)))
            Delete(sTrail);
        // others may slip in before me, or I come past a nearer one; in a maze or a cell it is the way out
        if (Clock.AppNow >= mRefugeAgain)
        {
            mRefugeAgain = Clock.AppNow + kLooksEvery;
            Lead(sRefuge, MatchFamilies.Current?.RefugeFrom(me.Node.WorldPosition), mArrowGreen);
        }
        Lead(sFriend, MatchFamilies.Current?.FriendToHelp?.Node.WorldPosition, prfb_ArrowGold);
        foreach (var (aim, arrow) in dicArrow)
        {
            // who stands in the cell has found it
            bool isWanted = isFree ? aim != sCell || MapThings.Layout?.IsInHoldingCell(me.Node.WorldPosition) != true : aim == sRefuge;
            arrow.Node.Active = isOnMap && isWanted;
            if (!arrow.Node.Active) continue;
            if (Clock.AppNow >= arrow.LooksAgain)
            {
                arrow.LooksAgain = Clock.AppNow + kLooksEvery;
                arrow.Turn = IsGuided(aim.Kind, player) ? mGuide.Toward(me.Node.WorldPosition, arrow.Target) : null;
            }
            // it is green on green there, and dark
            Place(arrow, me.Node.WorldPosition, isRacing ? kInMaze : 1);
        }
        // where two go the same way the cell counts less
        if (dicArrow.TryGetValue(sCell, out var cell) && (IsBeside(cell, sTrail) || IsBeside(cell, sFriend))) cell.Node.Active = false;
    }

    /// <summary>Round the walls: cops, and whoever looks for a place to hide. A maze keeps its way to itself.</summary>
    static bool IsGuided(AimKind kind, Player? me) => MatchTraits.Current.Hunters switch
    {
        HunterKind.Cops => kind is AimKind.Cell or AimKind.Trail && me is { IsDevil: true },
        HunterKind.Seekers => kind is AimKind.Refuge,
        _ => false,
    };

    /// <summary>Whoever is at work there keeps his face and his name.</summary>
    static Vector2 ShortOfPeople(Vector2 from, Vector2 reach, Vector2 nearest)
    {
        for (float share = 1; reach.Length() * share > nearest.Length(); share -= kStep)
        {
            var corner = from + reach * share - new Vector2(kHalf);
            var arrow = new Box(corner.X, corner.Y, 2 * kHalf, 2 * kHalf);
            if (!Game.ClassicPeople().Any(other => !other.mainPlayer && other.IsKnown && other.IsUnder(arrow))) return reach * share;
        }
        return reach;
    }

    bool IsBeside(Arrow arrow, Aim aim) => dicArrow.TryGetValue(aim, out var other) && other.Node.Active
        && Vector2.Distance(arrow.Node.WorldPosition, other.Node.WorldPosition) < kApart;

    /// <summary>Before its target, or at the edge of the picture if that is out of sight, and beside all that is to be read.</summary>
    void Place(Arrow arrow, Vector2 from, float grown)
    {
        var camera = Camera.Main!;
        var seen = camera.ToView(arrow.Target);
        var isInside = arrow.IsStraight && seen is { X: > 0 and < 1, Y: > 0 and < 1 };
        var way = (arrow.IsStraight ? arrow.Target : arrow.Turn!.Value) - from;
        var (distance, angle) = (way.Length(), MathF.Atan2(way.Y, way.X));
        var toward = new Vector2(MathF.Cos(angle), MathF.Sin(angle));
        var size = grown * (!isInside ? 1 : distance < kNear ? 0 : MathF.Min(0.5f + distance / 16, 1.1f));
        arrow.Node.Scale = new(size);
        arrow.Node.Angle = float.RadiansToDegrees(angle) - 90;
        // a narrow window shows less to either side
        var ring = mRing with { X = MathF.Min(mRing.X, camera.View.Width / 2 - kInsideEdge) };
        var above = new Vector2(0, kAbove);
        var reach = (isInside ? new(distance - kBefore) : ring) * toward;
        // round the corner it goes on
        if (!arrow.IsStraight && distance < reach.Length()) reach = distance * toward;
        if (reach.Length() < (sBesideMe * toward).Length()) reach = sBesideMe * toward;
        else if (isInside) reach = ShortOfPeople(from + above, reach, sBesideMe * toward);
        var place = CoversArrows.Beside(camera, from + above, reach, size);
        if (isInside == arrow.ArrowMoveToIn)
        {
            arrow.ArrowMoveToIn = !isInside;
            arrow.SlidesUntil = Clock.AppNow + kSlides;
            arrow.Node.FlyTo(place.X, place.Y, kSlides);
        }
        else if (Clock.AppNow >= arrow.SlidesUntil) arrow.Node.WorldPosition = place;
    }
}
