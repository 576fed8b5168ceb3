namespace Client;

/// <summary>A wind-up toy: the enemy in the tutorials, the arena and Zombie Mode.</summary>
public sealed class Toy : Component
{
    const float kLeftAngle = 180;

    /// <summary>How near to the player's hero a toy must be to hide the hero: to either side, and in front.</summary>
    const float kHidingWidth = 1, kHidingDepth = 1.3f;

    static readonly Color sHitColor = Color.Parse("#FFD23F")!.Value;

    [Field] Health mHealth = null!;
    [Field] Skeleton mLook = null!;
    [Field] Node HealthBarAttachment = null!;
    [Field] ToyMind mMind = null!;
    [Field] ZombieAgentAnimHandler mMoves = null!;
    [Field] Template mFalls = null!;
    [Field] ZombieTypes mKind;

    int mLastHealth;

    /// <summary>All active toys in the scene.</summary>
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
        float headHeight = data.Height / 100; // A unit of the skeleton is about a hundredth of one of the world.
        HealthBarAttachment.Position = new(0, headHeight + 0.35f);
    }

    public void Dress(SkeletonData data, string skin, AnimatorData? moves)
    {
        mLook.Data = data;
        mLook.Skin = skin;
        // Puts the skin on at once. A new skeleton would otherwise do so in the next frame.
        mLook.Wear(skin);
        if (moves != null) Animator.Data = moves;
    }

    /// <summary>Lets the toy appear with full health. It doesn't move yet.</summary>
    public void Appear()
    {
        mHealth.Reset();
        mLastHealth = mHealth.Current;
        HealthBarAttachment.Active = true;
        Character.Condition = CharacterCondition.Normal;
        Character.Reset();
        if (Node.Get<Collider>() is { } body) body.Enabled = true;
        mMoves.ResetOnEnable();
        mMind.LookInDirection(kLeftAngle);
        SetStopped(true);
    }

    /// <summary>Stops the toy, or lets it move again.</summary>
    public void SetStopped(bool isStopped)
    {
        mMind.Node.Active = !isStopped;
        Walking.Forbidden = isStopped;
        if (isStopped) Walking.Reset();
    }

    protected override void OnCreated()
    {
        Become(mKind);
        mHealth.Hit += OnHit;
    }

    protected override void OnEnabled()
    {
        mLastHealth = mHealth.Current;
        All.Add(this);
    }

    protected override void OnDisabled() => All.Remove(this);

    /// <summary>If the toy would hide the player's hero, draws it behind the hero, as if it stood farther up on the map.</summary>
    protected override void OnLateFrame() => mLook.SortBelow = HidesMe ? -kHidingDepth : 0;

    bool HidesMe
    {
        get
        {
            if (PWTutorialGameManager.Instance?.mainPlayer is not { } me) return false;
            var toMe = me.Node.WorldPosition - Node.WorldPosition;
            return MathF.Abs(toMe.X) < kHidingWidth && toMe.Y is > 0 and < kHidingDepth;
        }
    }

    void OnHit()
    {
        int lost = mLastHealth - mHealth.Current;
        mLastHealth = mHealth.Current;
        if (lost > 0) mHealth.HitBar?.Show(lost, Node.WorldPosition + new Vector2(0, 1.6f), sHitColor);
    }

    /// <summary>Called when the death sequence of the toy starts. Bound in Toy.xml.</summary>
    void OnDied()
    {
        HealthBarAttachment.Active = false;
        Character.Condition = CharacterCondition.Dead;
        SetStopped(true);
        if (Node.Get<Collider>() is { } body) body.Enabled = false;
        mMoves.OnZombieDead();
        Effects.Show(mFalls, Middle);
    }
}
