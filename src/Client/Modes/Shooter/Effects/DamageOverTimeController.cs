namespace Client;

/// <summary>In scenes without a room, sets fire to the characters that the shot hits.</summary>
public sealed class DamageOverTimeController : Component
{
    const float kFlamesScale = 2.5f;

    [Field] Template? mDamageOverTime;
    [Field] DamageOnTouch damageOnTouch = null!;

    Node? mFlames;

    static GameManager Game => GameManager.GetInstance();

    public void HitDamageFeedback(Health victimHealth, Node hitPlayer, string ownerId, string hitPlayerId) =>
        SetDamageOnObject(victimHealth, hitPlayer, ownerId);

    protected override void OnCreated()
    {
        if (!Game.IsPWTutorial && !Game.IsTryHeroTutorial) Destroy();
    }

    protected override void OnEnabled() => damageOnTouch.HitFeedback += HitDamageFeedback;

    protected override void OnDisabled() => damageOnTouch.HitFeedback -= HitDamageFeedback;

    void SetDamageOnObject(Health victimHealth, Node hitPlayer, string ownerId)
    {
        if (mDamageOverTime is null || mFlames.IsAlive()) return;
        mFlames = mDamageOverTime.Make(hitPlayer);
        mFlames.Scale = new(kFlamesScale);
        mFlames.Position = Vector2.Zero;
        var flames = mFlames.Get<DamageOverTimeScript>()!;
        flames.SetTimer();
        // The player may already have entered a room while this scene is still open. The flames are then only shown.
        bool isShooterInRoom = Game.GameData.State.GetActorPlayer(ownerId) is not null;
        if (!isShooterInRoom) flames.ApplyLocalDamage(victimHealth, damageOnTouch);
    }
}
