namespace Client;

/// <summary>Hides enemies, power-ups and bullets that the local player can't see. Allies only lose their bars and their icon on the minimap.</summary>
public sealed class FogOfWarCoreVision : Component
{
    /// <summary>Seconds for which a character stays visible behind a wall, so that a step behind a pillar isn't enough to disappear.</summary>
    const float kStaysVisible = 0.4f;

    readonly HashSet<Node> mVisible = [];
    readonly Dictionary<PWInputController, double> mLastSeen = [];
    PWInputController myInputController = null!;
    bool bScanning = true, isAddProjectile;
    double mNextScan;

    static GameManager Game => GameManager.GetInstance();
    ConeOfVision Cone => myInputController.coneOfVision2D;

    /// <summary>Shows all characters and power-ups, for a player who only watches from now on.</summary>
    public void ResetAfterMeKill()
    {
        bScanning = Cone.Enabled = false;
        foreach (var other in mLastSeen.Keys) ShowAvatar(other, isShow: true);
        foreach (var powerUp in Scenes.FindAll<PickableItem>(includeInactive: true)) ShowPowerUp(powerUp, isShow: true);
    }

    /// <summary>Shows what the local player can see now, and hides the rest.</summary>
    public void UpdateAvarat()
    {
        // By itself, the cone only finds characters and power-ups. Projectiles are added once.
        if (!isAddProjectile) Cone.Targets |= Layers.Of("Projectiles");
        isAddProjectile = true;
        mVisible.Clear();
        foreach (var target in Cone.VisibleTargets) mVisible.Add(target);
        // While the player is knocked out, the camera may follow somebody else.
        bool seesAll = myInputController.Character.Condition == CharacterCondition.Dead;
        foreach (var target in Cone.AllTargets)
        {
            if (!target.IsAlive()) continue;
            bool isSeen = seesAll || mVisible.Contains(target);
            if (target.Get<PickableItem>() is { } powerUp) ShowPowerUp(powerUp, isSeen);
            else if (target.Get<PWBulletController>() is { } bullet) Bullet(bullet, isSeen);
            else if (target.Get<PWInputController>() is { mainPlayer: false } other) UpdateCharacter(other, isSeen);
        }
    }

    public static void ShowPowerUp(PickableItem target, bool isShow) => target.Model?.Parent?.Scale = isShow ? Vector2.One : Vector2.Zero;

    public static void Bullet(PWBulletController target, bool isShow) => target.Show(isShow);

    public static void ShowAvatar(PWInputController InputController, bool isShow)
    {
        if (!InputController.IsAlive()) return;
        bool isKnockedOut = InputController.Character.Condition == CharacterCondition.Dead;
        if (isKnockedOut)
        {
            // If the player saw the beginning of a knock-out, they see it to the end.
            if (!isShow) return;
        }
        else
        {
            // Done each time, since a respawn puts the character back on the minimap even if a wall hides it.
            InputController.PlayerController.MinimapPlayer(isShow);
        }
        bool belongsInFog = !isShow;
        if (InputController.IsInFog != belongsInFog) InputController.SetInFog(belongsInFog);
    }

    protected override void OnCreated()
    {
        myInputController = Node.Get<PWInputController>()!;
        Cone.Enabled = true;
    }

    protected override void OnLateFrame()
    {
        if (!bScanning || Clock.Now < mNextScan || !Game.GameData.State.IsMatchRunning()) return;
        mNextScan = Clock.Now + Cone.ScanInterval;
        UpdateAvarat();
    }

    void UpdateCharacter(PWInputController other, bool isSeen)
    {
        if (isSeen) mLastSeen[other] = Clock.Now;
        else mLastSeen.TryAdd(other, float.MinValue); // never seen yet
        ShowAvatar(other, isShow: Clock.Now - mLastSeen[other] < kStaysVisible);
    }
}
