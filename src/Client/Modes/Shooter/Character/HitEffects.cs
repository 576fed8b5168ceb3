namespace Client;

/// <summary>Stars and puffs where bullets end; a few are shared by all.</summary>
public sealed class HitEffects : Component
{
    [Field] Pool mHits = null!;
    [Field] Pool mWalls = null!;
    [Field] Sound? mMyHit;
    [Field] Sound? mShielded;
    [Field] Sound? mWall;

    static readonly Curve sReach = new(new(0, 0.6f), new(5, 0.35f), new(12, 0));

    SoundSource? mSource;

    public static HitEffects? Instance { get; private set; }

    public void Hit(Vector2 feet, bool isMine, bool isShielded)
    {
        Show(mHits, feet + new Vector2(0, 0.9f));
        // what I hit I hear, wherever it is
        if (isMine) Crosshair.Instance?.Hit();
        if (isMine) (mSource ??= Node.Add<SoundSource>()).PlayOver(isShielded ? mShielded : mMyHit);
    }

    public void Wall(Vector2 at) => Show(mWalls, at + new Vector2(0, 0.7f), mWall);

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
