using System.Text.Json.Serialization.Metadata;

namespace Server;

/// <summary>A part of a player's record that others see. Whoever only looks at him passes over all that has none, however long it is.</summary>
[AttributeUsage(AttributeTargets.Property)]
sealed class SeenByOthersAttribute : Attribute
{
    public static void LeaveOutTheRest(JsonTypeInfo record)
    {
        if (record.Type != typeof(GameRecord)) return;
        foreach (var part in record.Properties.ToList())
            if (part.AttributeProvider?.IsDefined(typeof(SeenByOthersAttribute), inherit: false) != true) record.Properties.Remove(part);
    }
}
