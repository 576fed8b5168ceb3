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
        var owner = Game.GameData.State.GetActorPlayer(ownerId);
        flames.SetTimer();
        // Without a room, the shooter has no actor. In a room, the flames would only be shown.
        if (owner is null) flames.ApplyLocalDamage(victimHealth, damageOnTouch);
    }
}
