namespace Client;

/// <summary>Shows effects and plays sounds where bullets hit. All characters share the same few effects.</summary>
public sealed class HitEffects : Component
{
    /// <summary>Hits on a wall that are less than this apart, in seconds and units, make one sound only. They may be the pellets of a single shot.</summary>
    const float kOneSoundTime = 0.03f, kOneSoundDistance = 3;

    /// <summary>Height of the effects above a character's feet, and above the spot on the ground where a bullet hits a wall.</summary>
    const float kHitHeight = 0.9f, kWallHitHeight = 0.7f;

    [Field] Pool mHits = null!;
    [Field] Pool mWalls = null!;
    [Field] Sound? mMyHit;
    [Field] Sound? mShielded;
    [Field] Sound? mWall;

    /// <summary>Volume of a hit on a wall, by distance from the listener.</summary>
    static readonly Curve sReach = new(new(0, 0.6f), new(5, 0.35f), new(12, 0));

    SoundSource? mSource;
    double mWallSoundTime;
    Vector2 mWallSoundPlace;

    public static HitEffects? Instance { get; private set; }

    public void Hit(Vector2 feet, bool isMine, bool isShielded)
    {
        Show(mHits, feet + new Vector2(0, kHitHeight));
        if (!isMine) return;
        Crosshair.Instance?.Hit();
        // The local player hears their own hits at any distance.
        mSource ??= Node.Add<SoundSource>();
        mSource.PlayOver(isShielded ? mShielded : mMyHit);
    }

    public void Wall(Vector2 at)
    {
        bool isAlreadyHeard = Clock.Now - mWallSoundTime < kOneSoundTime && Vector2.Distance(at, mWallSoundPlace) < kOneSoundDistance;
        if (!isAlreadyHeard)
        {
            mWallSoundTime = Clock.Now;
            mWallSoundPlace = at;
        }
        Show(mWalls, at + new Vector2(0, kWallHitHeight), isAlreadyHeard ? null : mWall);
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
