using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>
/// Burning ground or a tornado in an offline scene, such as a tutorial. Damages the enemies inside, which are wind-up toys, as long as it lasts.
/// </summary>
static class OfflinePatch
{
    public static IEnumerator HurtToys(AreaDamageType type, Vector2 at)
    {
        // Duration and damage are the same as in a room.
        var patch = MatchRules.Of<ShooterRules>().Areas[$"{type}".ToLowerInvariant()];
        string id = $"{App.Random.Next(1000)}";
        var area = new MollyAreaDamage(Thousandths.From(at.X), Thousandths.From(at.Y), Thousandths.From(patch.Radius), killerId: "");
        MMAreaDamageEvent.Trigger(id, area, type, isActive: true);
        for (float time = 0; time < patch.Life; time += patch.Tick)
        {
            foreach (var toy in Toy.All.ToArray())
                if (area.IsInside(toy.Node.WorldPosition)) toy.Health.Damage(patch.Damage, instigator: null, flicker: 0, invincible: 0);
            yield return Wait.Seconds(patch.Tick);
        }
        MMAreaDamageEvent.Trigger(id, areaDamage: null, type, isActive: false);
    }
}
