namespace Client;

/// <summary>Stars and puffs where bullets end; a few are shared by all.</summary>
public sealed class HitEffects : Component
{
    [Field] Pool mHits = null!;
    [Field] Pool mWalls = null!;
    [Field] Sound? mMyHit;

    SoundSource? mSource;

    public static HitEffects? Instance { get; private set; }

    public void Hit(Vector2 feet, bool isMine)
    {
        Show(mHits, feet + new Vector2(0, 0.9f));
        // what I hit I hear, wherever it is
        if (isMine && mMyHit is not null) (mSource ??= Node.Add<SoundSource>()).PlayOver(mMyHit);
    }

    public void Wall(Vector2 at) => Show(mWalls, at + new Vector2(0, 0.7f));

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    static void Show(Pool pool, Vector2 at)
    {
        if (pool.Take() is not { } effect) return;
        effect.WorldPosition = at;
        effect.Active = true;
    }
}
