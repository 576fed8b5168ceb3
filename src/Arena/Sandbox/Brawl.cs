using System.Collections;
using System.Numerics;
using Engine;

namespace Arena;

/// <summary>The sandbox: a free-for-all against bots, without a server.</summary>
public sealed class Brawl : Component
{
    const float kRespawnDelay = 3;
    // Seconds for which the player still shoots after a tap. So a tap just before the weapon is ready triggers the next shot.
    const float kTapTime = 0.12f;

    [Field] MapView mMap = null!;
    [Field] FollowCamera mCamera = null!;
    [Field] ArenaInput mInput = null!;
    [Field] Template mFighter = null!;
    [Field] Template mGift = null!;
    [Field] Stick mAim = null!;
    [Field] Label mScore = null!;
    [Field] Label mBest = null!;
    [Field] Label mNews = null!;
    [Field] FadeGroup mNewsGroup = null!;
    [Field] List<string> mTrees = [];

    readonly List<Fighter> mFighters = [];
    readonly List<Vector2> mSpawnPoints = [];
    bool mIsShooting;
    float mTapLeft;

    /// <summary>Number of fighters, including the player.</summary>
    public int FighterCount { get; set; } = 8;
    public MapView Map => mMap;
    public IReadOnlyList<Fighter> Fighters => mFighters;
    public Fighter Me => mFighters[0];

    /// <summary>Called by the joystick for aiming. The player shoots while it is held.</summary>
    public void OnAim(StickAct act)
    {
        mIsShooting = act == StickAct.Pressed;
        if (!mIsShooting) mTapLeft = kTapTime;
    }

    protected override void OnFirstFrame()
    {
        var layout = mMap.Layout!;
        // Fighters appear at two spawn points of each team, and at every third point of the patrol routes.
        foreach (var team in layout.Spawns)
            if (team.Key.StartsWith("SpawnPos", StringComparison.Ordinal)) mSpawnPoints.AddRange(team.Value.Take(2));
        foreach (var route in layout.Paths.Values.SelectMany(r => r)) mSpawnPoints.AddRange(route.Where((_, i) => i % 3 == 1));
        foreach (var place in layout.Powerups) mGift.Make(Node).WorldPosition = place.At;

        // No hero appears a second time before all have appeared.
        var kits = FighterKit.All.ToList();
        for (int i = 0; i < FighterCount; i++)
        {
            if (kits.Count == 0) kits.AddRange(FighterKit.All);
            // The player is always the first hero.
            var kit = i == 0 ? kits[0] : kits[App.Random.Next(kits.Count)];
            kits.Remove(kit);
            AddFighter(kit, i);
        }
        Cast.Players.Add(Me.Character);
        Me.Character.Input = mInput;
        mCamera.Target = Me.Character;
        mMap.Me = Me.Node;
        mAim.MouseCenter = Me.Character.FindAbility<WeaponHandler>()!.Attachment;
        ShowScore();
    }

    /// <param name="index">Number of the fighter. The first one (0) is the player, all others are bots.</param>
    void AddFighter(FighterKit kit, int index)
    {
        bool isMe = index == 0;
        var fighter = mFighter.Make(Node).Get<Fighter>()!;
        var name = isMe ? "You" : kit.Name;
        fighter.Become(kit, name, isMe);
        if (!isMe) fighter.Node.GetBelow<BehaviorTree>(includeInactive: true)!.Data = mTrees[index % mTrees.Count];
        fighter.Out += OnOut;
        mFighters.Add(fighter);
        Cast.Characters.Add(fighter.Character);
        fighter.Appear(FreePlace());
    }

    protected override void OnFrame()
    {
        if (mFighters.Count == 0 || Me.Character.FindAbility<WeaponHandler>() is not { CurrentWeapon: { } weapon } hand) return;
        if (weapon.Node.GetBelow<WeaponAim>() is not { } aim) return;
        // While the joystick is released, the weapon points at the mouse.
        aim.Control = mInput.SecondaryMovement != Vector2.Zero ? AimControl.SecondaryMovement : AimControl.Mouse;
        mTapLeft -= Clock.Delta;
        if (mIsShooting || mTapLeft > 0) hand.ShootStart();
    }

    void OnOut(Fighter victim, Fighter? by)
    {
        if (by is not null && by != victim)
        {
            by.Score++;
            if (by.IsMe) ShowNews($"YOU GOT {victim.Title.ToUpperInvariant()}!");
            else if (victim.IsMe) ShowNews($"{by.Title.ToUpperInvariant()} GOT YOU");
        }
        ShowScore();
        Run(BringBack(victim));
    }

    IEnumerator BringBack(Fighter fighter)
    {
        yield return Wait.Seconds(kRespawnDelay);
        fighter.Appear(FreePlace());
    }

    /// <summary>Finds a spawn point that is far from all fighters.</summary>
    Vector2 FreePlace()
    {
        var best = mSpawnPoints[0];
        var highestRating = -1f;
        foreach (var place in mSpawnPoints)
        {
            // All distances above 30 units count the same.
            var nearest = 30f;
            foreach (var other in mFighters)
                if (!other.IsOut) nearest = MathF.Min(nearest, Vector2.Distance(other.Node.WorldPosition, place));
            // A small random bonus, so that fighters don't always appear at the same points.
            var rating = nearest + App.Random.NextSingle() * 4;
            if (rating > highestRating)
            {
                best = place;
                highestRating = rating;
            }
        }
        return best;
    }

    void ShowScore()
    {
        mScore.Text = $"{Me.Score}";
        var best = mFighters.Skip(1).MaxBy(f => f.Score);
        mBest.Text = best is null ? "" : $"{best.Title} {best.Score}";
    }

    void ShowNews(string text)
    {
        mNews.Text = text;
        Tween.StopAll(mNewsGroup.Node);
        mNewsGroup.Node.Scale = Vector2.One * 0.6f;
        mNewsGroup.Node.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
        mNewsGroup.Alpha = 1;
        mNewsGroup.FadeTo(0, 0.4f).After(1.5f);
    }
}
