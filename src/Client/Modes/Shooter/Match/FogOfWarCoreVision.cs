namespace Client;

/// <summary>What a wall hides from me I don't see: enemies, gifts, bullets. Friends only lose their bars.</summary>
public sealed class FogOfWarCoreVision : Component
{
    /// <summary>A step behind a pillar is not enough to be gone.</summary>
    const float kForgets = 0.4f;

    readonly HashSet<Node> mVisible = [];
    readonly Dictionary<PWInputController, double> mSeen = [];
    PWInputController myInputController = null!;
    bool bScanning = true, isAddProjectile;
    double mNextPass;

    static GameManager Game => GameManager.GetInstance();
    ConeOfVision Cone => myInputController.coneOfVision2D;

    /// <summary>Who only watches sees everything.</summary>
    public void ResetAfterMeKill()
    {
        bScanning = Cone.Enabled = false;
        foreach (var other in mSeen.Keys) ShowAvatar(other, true);
        foreach (var gift in Scenes.FindAll<PickableItem>(inactive: true)) ShowPowerUp(gift, true);
    }

    public void UpdateAvarat()
    {
        if (!isAddProjectile) Cone.Targets |= Layers.Of("Projectiles");
        isAddProjectile = true;
        mVisible.Clear();
        foreach (var target in Cone.VisibleTargets) mVisible.Add(target);
        // while I am out the camera is with somebody else
        bool seesAll = myInputController.Character.Condition == CharacterCondition.Dead;
        foreach (var target in Cone.AllTargets)
        {
            if (!target.IsAlive()) continue;
            bool isSeen = seesAll || mVisible.Contains(target);
            if (target.Get<PickableItem>() is { } gift) ShowPowerUp(gift, isSeen);
            else if (target.Get<PWBulletController>() is { } bullet) Bullet(bullet, isSeen);
            else if (target.Get<PWInputController>() is { mainPlayer: false } other) LookAt(other, isSeen);
        }
    }

    public static void ShowPowerUp(PickableItem target, bool isShow) => target.Model?.Parent?.Scale = isShow ? Vector2.One : Vector2.Zero;

    public static void Bullet(PWBulletController target, bool isShow) => target.Show(isShow);

    public static void ShowAvatar(PWInputController InputController, bool isShow)
    {
        if (!InputController.IsAlive()) return;
        bool isOut = InputController.Character.Condition == CharacterCondition.Dead;
        // each time: who comes back into the fight gets his mark anew, though I have not seen him yet
        if (!isOut) InputController.PlayerController.MinimapPlayer(isShow);
        // a fall that I see begin I see to its end
        if (InputController.IsInFog == isShow && (isShow || !isOut)) InputController.SetInFog(!isShow);
    }

    protected override void OnCreated()
    {
        myInputController = Node.Get<PWInputController>()!;
        Cone.Enabled = true;
    }

    protected override void OnLateFrame()
    {
        if (!bScanning || Clock.Now < mNextPass || !Game.GameData.State.IsMatchRunning()) return;
        mNextPass = Clock.Now + Cone.ScanInterval;
        UpdateAvarat();
    }

    void LookAt(PWInputController other, bool isSeen)
    {
        if (isSeen) mSeen[other] = Clock.Now;
        else mSeen.TryAdd(other, float.MinValue);
        ShowAvatar(other, Clock.Now - mSeen[other] < kForgets);
    }
}
