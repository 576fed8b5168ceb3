namespace Client;

/// <summary>Stars and puffs where bullets end; a few are shared by all.</summary>
public sealed class HitEffects : Component
{
    /// <summary>The pellets of one shot that meet a wall together are heard as one.</summary>
    const float kAtOnce = 0.03f, kTogether = 3;

    [Field] Pool mHits = null!;
    [Field] Pool mWalls = null!;
    [Field] Sound? mMyHit;
    [Field] Sound? mShielded;
    [Field] Sound? mWall;

    static readonly Curve sReach = new(new(0, 0.6f), new(5, 0.35f), new(12, 0));

    SoundSource? mSource;
    double mWallHeard;
    Vector2 mWallAt;

    public static HitEffects? Instance { get; private set; }

    public void Hit(Vector2 feet, bool isMine, bool isShielded)
    {
        Show(mHits, feet + new Vector2(0, 0.9f));
        // what I hit I hear, wherever it is
        if (isMine) Crosshair.Instance?.Hit();
        if (isMine) (mSource ??= Node.Add<SoundSource>()).PlayOver(isShielded ? mShielded : mMyHit);
    }

    public void Wall(Vector2 at)
    {
        bool isHeard = Clock.Now - mWallHeard < kAtOnce && Vector2.Distance(at, mWallAt) < kTogether;
        if (!isHeard) (mWallHeard, mWallAt) = (Clock.Now, at);
        Show(mWalls, at + new Vector2(0, 0.7f), isHeard ? null : mWall);
    }

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    static void Show(Pool pool, Vector2 at, Sound? sound = null)
    {
        if (pool.Take() is not { } effect) return;
        effect.WorldPosition = at;
        effect.Active = true;
        if (sound is null) return;
        var source = effect.Get<SoundSource>() ?? effect.Add<SoundSource>();
        source.Reach = sReach;
        source.PlayOver(sound);
    }
}
