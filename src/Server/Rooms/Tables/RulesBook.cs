/*
 * Reads a rules table into a typed record, after laying the changes of the chosen variant, if the
 * table has it, over the plain numbers.
 */
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Server.Rooms;

/// <summary>Reads the rules of a mode; a variant changes some of its numbers.</summary>
static class RulesBook
{
    public static T Read<T>(GameContent content, string table, string? variant = null)
    {
        if (typeof(T).GetCustomAttributes<TableAttribute>().All(known => known.Name != table))
            throw new InvalidOperationException($"{typeof(T).Name} must be marked as the table \"{table}\", or nobody checks its keys");
        JsonElement rules = content.Rules(table);
        // An unknown variant raises no error: the plain rules apply.
        if (variant is null || !rules.TryGetProperty("variants", out JsonElement variants) || !variants.TryGetProperty(variant, out JsonElement changes))
            return GameContent.As<T>(rules, table);
        JsonObject merged = JsonObject.Create(rules)!.DeepClone().AsObject();
        Merge(merged, changes);
        return GameContent.As<T>(JsonSerializer.SerializeToElement(merged), table);
    }

    static void Merge(JsonObject into, JsonElement changes)
    {
        foreach (JsonProperty change in changes.EnumerateObject())
        {
            // Objects merge key by key: {x:1, y:2} changed by {x:5} gives {x:5, y:2}. Arrays and
            // plain values are replaced whole, and so is powerUpWeights, where weights that the
            // variant leaves out are gone.
            if (change.Value.ValueKind == JsonValueKind.Object && into[change.Name] is JsonObject inner && change.Name != "powerUpWeights")
                Merge(inner, change.Value);
            else into[change.Name] = JsonNode.Parse(change.Value.GetRawText());
        }
    }
}
