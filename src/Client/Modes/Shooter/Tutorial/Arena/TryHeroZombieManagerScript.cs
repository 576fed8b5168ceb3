namespace Client;

/// <summary>Fills the arena with toys that respawn, and heals a player who is hiding.</summary>
public sealed class TryHeroZombieManagerScript : Component
{
    const float kFirstDelay = 2.5f;
    const int kFirstNumber = 100;

    [Field] MapView mMap = null!;
    [Field] Template mZombiePrefab = null!;
    [Field] Template mBotPrefab = null!;
    [Field] Node trZombiePointParent = null!;

    readonly List<TryHeroZombiesSpawnerScript> listZombiePoints = [];
    readonly List<TryHeroZombiesScript> listZambies = [];
    readonly List<Node> listBots = [];
    /// <summary>Number of times that the hint on healing may still be shown.</summary>
    int iHealBubblePopupShownCount = 1;

    public static TryHeroZombieManagerScript? instance { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static PWInputController? Me => PWTutorialGameManager.Instance?.mainPlayer?.InputController;

    public IReadOnlyList<TryHeroZombiesScript> GetZombieList() => listZambies;

    /// <summary>Stops the toys from attacking while the player has a shield, except in Zombie Mode.</summary>
    public void ShieldActive(bool isShielOn)
    {
        foreach (var toy in listZambies)
            if (toy.IsAlive() && toy.Node.GetBelow<ZombieAttackAnimationHandler>(includeInactive: true) is { } attack) attack.Enabled = !isShielOn;
    }

    public void SpawnZombies()
    {
        // If this is called early, the scheduled call must not follow.
        Unschedule(SpawnZombies);
        // Zombie Mode creates its toys itself, in waves.
        if (ZombieModeManager.Instance is not null) return;
        foreach (var (index, point) in listZombiePoints.Index())
        {
            if (!point.Node.Active) continue;
            int number = kFirstNumber + index;
            var toy = mZombiePrefab.Make(point.Node).Add<TryHeroZombiesScript>();
            bool isLarger = number % 3 == 2; // every third toy
            toy.Toy.Become(isLarger ? ZombieTypes.MidZombie : ZombieTypes.MinZombie);
            toy.Node.Name = $"Zombie_{number}";
            toy.iCurrHealth = toy.iMaxHealth = MatchRules.Of<ZombieRules>().Kinds[$"{toy.Toy.Kind}"].Health;
            point.InitZombie(toy);
            listZambies.Add(toy);
        }
    }

    /// <summary>Creates practice bots at the spawn points of the toys, in place of the earlier bots.</summary>
    public void SpawnBots()
    {
        bool isTryingHero = Game.pWPlayerConfig is not null;
        if (!isTryingHero) return;
        listBots.ForEach(bot => bot.Destroy());
        listBots.Clear();
        foreach (var (index, point) in listZombiePoints.Index())
        {
            if (!point.Node.Active) continue;
            var bot = mBotPrefab.Make(point.Node);
            bot.Name = $"Bot_{kFirstNumber + index}";
            listBots.Add(bot);
        }
    }

    public void CheckAndUpdateHealth()
    {
        if (Game.IsHidden) UpdateHeroHealthWithFX();
    }

    public void UpdateHeroHealthWithFX()
    {
        if (Me is not { } me || me.PlayerHealth.Current >= me.PlayerHealth.Maximum || me.Character.Condition == CharacterCondition.Dead) return;
        me.PowerUps.PlayHeal();
        bool isHintLeft = iHealBubblePopupShownCount > 0;
        if (isHintLeft)
        {
            iHealBubblePopupShownCount--;
            PWTutorialGameManager.Instance?.ShowAutoHealPopupBg();
        }
        int restored = Game.iHealth;
        me.PlayerHealth.Current = Math.Min(me.PlayerHealth.Maximum, me.PlayerHealth.Current + restored);
    }

    protected override void OnCreated()
    {
        if (!Game.IsTryHeroTutorial)
        {
            Node.Destroy();
            return;
        }
        instance = this;
        foreach (var place in mMap.Layout?.Zombies ?? [])
        {
            var point = new Node("Zombie place", trZombiePointParent) { WorldPosition = place.At }.Add<TryHeroZombiesSpawnerScript>();
            point.isStatic = place.Still;
            listZombiePoints.Add(point);
        }
    }

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    protected override void OnFirstFrame()
    {
        Schedule(CheckAndUpdateHealth, after: 1, every: 1);
        Schedule(SpawnZombies, kFirstDelay);
    }
}
