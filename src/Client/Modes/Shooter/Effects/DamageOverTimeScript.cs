using System.Collections;
using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>The flames on a character, in scenes without a room. They do damage once per second, and disappear after some seconds.</summary>
public sealed class DamageOverTimeScript : Component
{
    const int kHits = 4;
    const float kHitInterval = 1, kFlareTime = 0.1f;
    static readonly Vector2 sFlare = new(3, 2.64f);

    [Field] Node mVFX = null!;
    [Field] bool enableDamageOverTime;

    /// <summary>Number of times that the flames do damage.</summary>
    float fDuration;
    /// <summary>Seconds after which the flames go out.</summary>
    float fDamageOverTimeDuration;
    bool isOver = true;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>
    /// Seconds for which flames burn in the player's room; null if there is no room, or if the room sets no time. There is a room only when the player has just
    /// entered one and the offline scene is still open.
    /// </summary>
    static float? BurnTimeOfRoom
    {
        get
        {
            if (Game.IsPWTutorial) return null;
            string? setting = Game.GameData.State.GetConfigValueForKey(Config.DAMAGE_OVER_TIME_DURATION);
            return float.TryParse(setting, CultureInfo.InvariantCulture, out float seconds) ? seconds : null;
        }
    }

    public void SetTimer()
    {
        mVFX.Active = true;
        isOver = false;
        fDuration = enableDamageOverTime ? kHits : 0;
        float timeForAllHits = fDuration * kHitInterval;
        fDamageOverTimeDuration = BurnTimeOfRoom ?? timeForAllHits;
        Node.ScaleTo(sFlare.X, sFlare.Y, kFlareTime).After(fDamageOverTimeDuration).OnEnd(Extinguish);
    }

    public void ApplyLocalDamage(Health health, DamageOnTouch damageOnTouch) => Run(ApplyDamage(health, damageOnTouch));

    IEnumerator ApplyDamage(Health health, DamageOnTouch damageOnTouch)
    {
        // Read now, because the shot returns to its pool and may be reused before the flames go out.
        int minDamage = damageOnTouch.MinDamage;
        int maxDamage = Math.Max(minDamage, damageOnTouch.MaxDamage);
        for (int i = 0; i < fDuration && !isOver; i++)
        {
            health.Damage(App.Random.Next(minDamage, maxDamage), Node, flicker: 0, invincible: 0);
            yield return Wait.Seconds(kHitInterval);
        }
    }

    void Extinguish()
    {
        isOver = true;
        mVFX.Active = false;
        Node.Destroy();
    }
}
