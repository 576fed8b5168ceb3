/*
 * Deals a grenade's damage on the client. Hurt collects the colliders of the toys' layer around
 * the impact, finds the Health above each and scales the damage by distance, using numbers that
 * Read takes from the shooter rules on the first blast.
 */
using System.Text.Json;
using Protocol.Rooms;

namespace Client;

/// <summary>A grenade that goes off where no room does the damage.</summary>
static class OfflineBlast
{
    static readonly Collider[] sFound = new Collider[24];
    static readonly Layers sToys = Layers.Of("RedTeam");

    /// <summary>
    /// Null until the first blast; kept from then on, so the rules are parsed once.
    /// </summary>
    static (int Damage, float EdgeShare)? sGrenade;

    public static void Hurt(PWInputController thrower, Vector2 at, float radius)
    {
        var (damage, edge) = sGrenade ??= Read();
        int count = Physics.Overlap(at, radius, sFound, sToys);
        // Several colliders can lead to one Health, so Distinct keeps a toy from being hurt twice.
        // ToArray finishes reading the shared buffer before any damage is dealt.
        foreach (var health in sFound.Take(count).Select(found => found.Node.GetAbove<Health>()).OfType<Health>().Distinct().ToArray())
        {
            // Runs from 0 at the centre to 1 at the rim. The cap matters because a collider can
            // reach into the blast while its Health's node lies outside. With damage 100 and edge
            // share 0.5, a toy at half the radius takes 100 * (1 - 0.5 * 0.5) = 75.
            float far = Math.Min(1, Vector2.Distance(at, health.Node.WorldPosition) / radius);
            health.Damage((int)(damage * (1 - far * (1 - edge))), thrower.Node, 0.1f, 0, health.Node.WorldPosition - at);
        }
    }

    static (int, float) Read()
    {
        using var rules = JsonDocument.Parse(Content.Text("rules/shooter") ?? "{}");
        var grenade = rules.RootElement.GetProperty("powerUps").GetProperty(Powerup.GRENADE);
        return (grenade.GetProperty("damage").GetInt32(), grenade.GetProperty("edgeShare").GetSingle());
    }
}
