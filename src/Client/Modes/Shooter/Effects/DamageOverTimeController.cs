namespace Client;

/// <summary>Sets alight whoever this shot hits, in the scenes where no room does that.</summary>
public sealed class DamageOverTimeController : Component
{
    const float kPatchScale = 2.5f;

    [Field] Template? mDamageOverTime;
    [Field] DamageOnTouch damageOnTouch = null!;

    Node? mPatch;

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
        if (mDamageOverTime is null || mPatch.IsAlive()) return;
        mPatch = mDamageOverTime.Make(hitPlayer);
        (mPatch.Position, mPatch.Scale) = (Vector2.Zero, new(kPatchScale));
        var patch = mPatch.Get<DamageOverTimeScript>()!;
        var owner = Game.GameData.State.GetActorPlayer(ownerId);
        patch.SetTimer();
        // what a player of a room does is for the room to count
        if (owner is null) patch.ApplyLocalDamage(victimHealth, damageOnTouch);
    }
}
