using System.Collections;
using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>The flames on somebody: they bite once a second, flare up and are gone.</summary>
public sealed class DamageOverTimeScript : Component
{
    const float kBites = 4, kFlares = 0.1f;
    static readonly Vector2 sFlare = new(3, 2.64f);

    [Field] Node mVFX = null!;
    [Field] bool enableDamageOverTime;

    float fDuration = kBites, fDamageOverTimeDuration = 1;
    bool isOver = true;

    static GameManager Game => GameManager.GetInstance();

    public void SetTimer()
    {
        (mVFX.Active, isOver) = (true, false);
        fDuration = fDamageOverTimeDuration = enableDamageOverTime ? kBites : 0;
        if (!Game.IsPWTutorial
            && float.TryParse(Game.GameData.State.GetConfigValueForKey(Config.DAMAGE_OVER_TIME_DURATION), CultureInfo.InvariantCulture, out float seconds))
            fDamageOverTimeDuration = seconds;
        Node.ScaleTo(sFlare.X, sFlare.Y, kFlares).After(fDamageOverTimeDuration).OnEnd(GoOut);
    }

    public void ApplyLocalDamage(Health health, DamageOnTouch damageOnTouch) => Run(ApplyDamage(health, damageOnTouch));

    IEnumerator ApplyDamage(Health health, DamageOnTouch damageOnTouch)
    {
        // the shot goes back to its pool, and may come out as another one
        int least = damageOnTouch.MinDamage, most = Math.Max(least, damageOnTouch.MaxDamage);
        for (int i = 0; i < fDuration && !isOver; i++)
        {
            health.Damage(App.Random.Next(least, most), Node, 0, 0);
            yield return Wait.Seconds(1);
        }
    }

    void GoOut()
    {
        (isOver, mVFX.Active) = (true, false);
        Node.Destroy();
    }
}
