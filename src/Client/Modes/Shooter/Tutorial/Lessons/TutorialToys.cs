using System.Collections;
using Tarsel.Analytics;

namespace Client;

/// <summary>The toys of the tutorials: where they appear, whether they move and can be hurt, and how they disappear.</summary>
public sealed class TutorialToys(PWTutorialGameManager manager)
{
    /// <summary>Toys that are knocked out, and hidden as soon as they have fallen.</summary>
    readonly HashSet<Node> mLeaving = [];

    /// <summary>True once the toys of the short tutorial have appeared.</summary>
    bool isAutoAimZombie;

    /// <summary>True once the toys of the Team Rumble tutorial have appeared.</summary>
    bool isGrenadeAimZombie;

    /// <summary>True while hits neither hurt the toys nor charge the super weapon.</summary>
    public bool IsSkipDamageByInternal { get; private set; }
    public Vector2 v3LastKillZombiePos { get; internal set; }

    List<Node> Toys => manager.listZombie;

    public void SetHealth(int health)
    {
        foreach (var toy in manager.listHealth)
        {
            toy.Initial = health;
            toy.Maximum = health;
            toy.Current = health;
        }
        foreach (var bar in manager.zombieHealthBars) bar.Color = manager.HealthBarSkin.EnemyColor;
    }

    /// <summary>Shows the toys of the short tutorial. From the second time on, they stand at other places.</summary>
    public void ShowZombies()
    {
        var places = manager.mMap.All(isAutoAimZombie ? "zombieSpawnPosFoAutoAim" : "zombieSpawnPoints");
        for (int i = 0; i < Toys.Count; i++) Show(i, places[Math.Min(i, places.Length - 1)].WorldPosition);
        isAutoAimZombie = true;
        PlayZombieSoundClip();
    }

    /// <summary>Shows toys for the Team Rumble tutorial: the first time side by side, later behind the wall.</summary>
    public void ShowZombiesForRumble(int iZombieCount)
    {
        const int placeBehindWall = 2;
        var places = manager.mMap.All("rumbleZombieSpawnPoints");
        for (int i = 0; i < Math.Min(iZombieCount, Toys.Count); i++)
        {
            int place = isGrenadeAimZombie ? placeBehindWall : i;
            Show(i, places[place].WorldPosition);
        }
        isGrenadeAimZombie = true;
        PlayZombieSoundClip();
    }

    public void SpawnZombies(int iZombieCount, IReadOnlyList<Vector2> listPosition, bool isBossZombie)
    {
        // Earlier toys fall over, unless they appear again below.
        foreach (var animator in manager.zombieAnimators)
            if (animator.State != "Death") animator.Trigger("Death");
        for (int i = 0; i < Math.Min(iZombieCount, Toys.Count); i++)
        {
            var toy = Toys[i].Get<Toy>()!;
            toy.Become(isBossZombie ? ZombieTypes.MaxZombie : toy.UsualKind);
            int health = isBossZombie ? MatchRules.Of<TutorialRules>().BossHealth : manager.MaxZombieHealth;
            toy.Health.Initial = health;
            toy.Health.Maximum = health;
            Show(i, listPosition[i]);
        }
        if (!PWTutorialGameManager.IsArena && GameSettingsManager.ConfigDetails.NewFTUE) manager.Run(DressZombies(isBossZombie));
        PlayZombieSoundClip();
    }

    public void SetZombieMovement(bool isStop)
    {
        foreach (var toy in Toys) toy.Get<Toy>()!.SetStopped(isStop);
    }

    /// <summary>Protects the toys from damage, or ends that protection.</summary>
    public void SetZombieSkipDamageByInternal(bool isSkip)
    {
        IsSkipDamageByInternal = isSkip;
        foreach (var health in manager.listHealth) health.IgnoresDamage = isSkip;
    }

    /// <summary>Whether a toy is knocked out and will soon be hidden.</summary>
    public bool IsLeaving(Node toy) => mLeaving.Contains(toy);

    /// <summary>Waits until a toy that is knocked out has fallen, then reports the knock-out to analytics and hides the toy.</summary>
    /// <param name="iDeathZombiesCount">Position of the toy among those that are down. Analytics reports it as the toy's id, but it isn't unique.</param>
    public IEnumerator DisableZombie(Node zombieObject, int iDeathZombiesCount)
    {
        mLeaving.Add(zombieObject);
        yield return Wait.Seconds(manager._zombieDeathAnimationDuration);
        GameAnalyticsEventTracker.Instance.LogFTUEMatchFlow("kill",
            new() { ["killerShortID"] = VLSDKManager.PlayerIdForDisplay, ["killedShortID"] = $"Zombies_{iDeathZombiesCount}" });
        // The toy may have appeared again in the meantime.
        if (mLeaving.Remove(zombieObject)) zombieObject.Active = false;
    }

    public Vector2 GetLastKillZombiePos() => v3LastKillZombiePos;

    public void PlayZombieSoundClip()
    {
        if (!manager.scrZombieSound.IsAlive()) return;
        manager.scrZombieSound.Clip = manager.clipZombieSound;
        manager.scrZombieSound.Loop = true;
        manager.scrZombieSound.Play();
    }

    /// <summary>Stops the sound of the toys, despite its name.</summary>
    public void StopeTextTypingClip()
    {
        if (manager.scrZombieSound.IsAlive()) manager.scrZombieSound.Stop();
    }

    void Show(int i, Vector2 place)
    {
        // If the toy has just been knocked out, it would soon be hidden by DisableZombie and by its own DestroyOnDeath.
        mLeaving.Remove(Toys[i]); // stops DisableZombie
        Toys[i].Active = false; // stops DestroyOnDeath
        Toys[i].WorldPosition = place;
        Toys[i].Active = true;
        Toys[i].Get<Toy>()!.Appear();
    }

    /// <summary>Id of the hero that the toys look like; empty if the settings name none.</summary>
    static string HeroIdFor(bool isBossZombie)
    {
        var settings = GameSettingsManager.ConfigDetails;
        string? myHeroId = GameManager.GetInstance().HeroManager?.CurrentHeroInventory?.GetCurrentHero()?.BaseId;
        if (isBossZombie) return settings.NewFTUEBossEnemyId;
        // Only the boss may look like the player's own hero.
        return settings.NewFTUEEnemyId == myHeroId ? settings.NewFTUESkipEnemyId : settings.NewFTUEEnemyId;
    }

    /// <summary>Gives the toys the look of a hero, if the settings name one.</summary>
    IEnumerator DressZombies(bool isBossZombie)
    {
        string id = HeroIdFor(isBossZombie);
        if (id.Length == 0) yield break;
        if (GameManager.GetInstance().HeroManager?.BuildPlayerHero(id, skinId: "", itemInventory: null)?.HeroAvatar is not { } look) yield break;
        var skeleton = AvatarManager.Instance.GetSkeletonAssetByKey(look.SkeletonId);
        yield return skeleton;
        var moves = AvatarManager.Instance.GetSkinAnimatorsByKey(look.AnimatorId);
        yield return moves;
        if (skeleton.Result is not { } data) yield break;
        foreach (var toy in Toys) toy.Get<Toy>()!.Dress(data, look.GetSkinName(isPrimary: true), moves.Result);
    }
}
