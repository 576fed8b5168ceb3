namespace Client;

/// <summary>The spawn point of a toy. It notices when the toy is knocked out, and lets it respawn.</summary>
public sealed class TryHeroZombiesSpawnerScript : Component
{
    const float kWatchDelay = 1;

    TryHeroZombiesScript? zombiesScript;
    /// <summary>True while the toy's health is watched, which begins anew a second after each respawn.</summary>
    bool isZombieAlive = true;

    public bool isStatic { get; set; }
    public float iRespawnCooldownTime { get; set; } = 5;
    /// <summary>Number of times that the toy can still be knocked out. After the last one it disappears.</summary>
    public int iReSpawnCount { get; set; } = 20;

    public void InitZombie(TryHeroZombiesScript zombiesScript)
    {
        this.zombiesScript = zombiesScript;
        zombiesScript.SpawnZombie(isStatic);
        zombiesScript.UpdateBarColor();
    }

    public void Death()
    {
        isZombieAlive = false;
        zombiesScript!.Death();
        iReSpawnCount--;
        Unschedule(RespawnZombie);
        if (iReSpawnCount < 1) zombiesScript.Node.Active = false;
        else Schedule(RespawnZombie, iRespawnCooldownTime);
    }

    public void RespawnZombie()
    {
        // If this is called early, the scheduled call must not follow.
        Unschedule(RespawnZombie);
        zombiesScript!.SpawnZombie(isStatic);
        Schedule(SetZombieAlive, kWatchDelay);
    }

    public void SetZombieAlive() => isZombieAlive = true;

    protected override void OnStep()
    {
        bool isWatched = isZombieAlive;
        if (!isWatched || !zombiesScript.IsAlive()) return;
        bool isKnockedOut = zombiesScript.Toy.Health.Current < 1;
        if (isKnockedOut) Death();
    }
}
