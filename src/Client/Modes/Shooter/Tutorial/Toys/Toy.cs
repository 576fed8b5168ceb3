namespace Client;

/// <summary>A wind-up toy that has it in for heroes: its kind, its moods, and how it falls to pieces.</summary>
public sealed class Toy : Component
{
    const float kWest = 180;

    /// <summary>So near, and before my hero, it would hide him.</summary>
    const float kAside = 1, kBefore = 1.3f;

    static readonly Color sHits = Color.Parse("#FFD23F")!.Value;

    [Field] Health mHealth = null!;
    [Field] Skeleton mLook = null!;
    [Field] Node HealthBarAttachment = null!;
    [Field] ToyMind mMind = null!;
    [Field] ZombieAgentAnimHandler mMoves = null!;
    [Field] Template mFalls = null!;
    [Field] ZombieTypes mKind;

    int mBefore;

    /// <summary>All that are in the scene and switched on.</summary>
    public static List<Toy> All { get; } = [];

    public Health Health => mHealth;
    public Skeleton Look => mLook;
    public Animator Animator => mLook.Node.Get<Animator>()!;
    public Character Character => Node.Get<Character>()!;
    Walking Walking => Node.Get<Walking>()!;
    public ToyMind Mind => mMind;
    public ZombieTypes UsualKind => mKind;
    public ZombieTypes Kind { get; private set; }
    public Vector2 Middle => Node.WorldPosition + new Vector2(0, 0.8f);
    public bool HasBar { set => HealthBarAttachment.Active = value; }
    public float DeathTime => mLook.Data?.LengthOf("death") ?? 0;

    public void Become(ZombieTypes kind)
    {
        Kind = kind;
        string name = kind switch { ZombieTypes.MinZombie => "min", ZombieTypes.MidZombie => "mid", _ => "max" };
        if (Content.Get<SkeletonData>($"zombie/{name}") is not { } data) return;
        mLook.Data = data;
        HealthBarAttachment.Position = new(0, data.Height / 100 + 0.35f);
    }

    /// <summary>Looks like somebody else for once.</summary>
    public void Dress(SkeletonData data, string skin, AnimatorData? moves)
    {
        mLook.Data = data;
        mLook.Skin = skin;
        mLook.Wear(skin);
        if (moves != null) Animator.Data = moves;
    }

    /// <summary>Jumps out of nowhere, whole and motionless.</summary>
    public void Appear()
    {
        mHealth.Reset();
        mBefore = mHealth.Current;
        HealthBarAttachment.Active = true;
        Character.Condition = CharacterCondition.Normal;
        Character.Reset();
        if (Node.Get<Collider>() is { } body) body.Enabled = true;
        mMoves.ResetOnEnable();
        mMind.LookInDirection(kWest);
        Hold(true);
    }

    public void Hold(bool isStop)
    {
        mMind.Node.Active = !isStop;
        Walking.Forbidden = isStop;
        if (isStop) Walking.Reset();
    }

    protected override void OnCreated()
    {
        Become(mKind);
        mHealth.Hit += OnHit;
    }

    protected override void OnEnabled()
    {
        mBefore = mHealth.Current;
        All.Add(this);
    }

    protected override void OnDisabled() => All.Remove(this);

    /// <summary>However many are upon him, my hero can be seen: they are drawn behind him.</summary>
    protected override void OnLateFrame() => mLook.SortBelow = HidesMe ? -kBefore : 0;

    bool HidesMe
    {
        get
        {
            if (PWTutorialGameManager.Instance?.mainPlayer is not { } me) return false;
            var toMe = me.Node.WorldPosition - Node.WorldPosition;
            return MathF.Abs(toMe.X) < kAside && toMe.Y is > 0 and < kBefore;
        }
    }

    void OnHit()
    {
        int lost = mBefore - mHealth.Current;
        mBefore = mHealth.Current;
        if (lost > 0) mHealth.HitBar?.Show(lost, Node.WorldPosition + new Vector2(0, 1.6f), sHits);
    }

    /// <summary>Bound to the start of its end.</summary>
    void OnDied()
    {
        HealthBarAttachment.Active = false;
        Character.Condition = CharacterCondition.Dead;
        Hold(true);
        if (Node.Get<Collider>() is { } body) body.Enabled = false;
        mMoves.OnZombieDead();
        Effects.Show(mFalls, Node.WorldPosition + new Vector2(0, 0.8f));
    }
}
