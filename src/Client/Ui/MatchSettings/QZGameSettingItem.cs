/*
 * Holds one option as read from JSON and derives its displayed texts and drop-down values. The
 * values come from one of two lists: the list with modes wins whenever it has entries, otherwise
 * the plain names are used. What the selected mode offers follows HostChoices.Current at the
 * moment of the call.
 */
using System.Text.Json.Serialization;
using Protocol.Rooms;

namespace Client;

/// <summary>An option of the match settings: its texts, icon and values, and the modes that have it.</summary>
public sealed class QZGameSettingItem
{
    [JsonPropertyName("gs_op")] public GameSettingOption GameSettingOption { get; set; }
    [JsonPropertyName("inf_icon")] public string InfoIcon { get; set; } = "";
    [JsonPropertyName("inf_desc_key")] public string InfoDesc { get; set; } = "";
    /// <summary>
    /// Despite its name, this is a translation term; ItemEngDesc is the text shown when the term is
    /// empty or has no translation.
    /// </summary>
    [JsonPropertyName("set_hdr_key")] public string ItemDesc { get; set; } = "";
    [JsonPropertyName("set_hdr")] public string ItemEngDesc { get; set; } = "";
    [JsonPropertyName("inf_desc")] public string InfoEngDesc { get; set; } = "";
    [JsonPropertyName("op_typ")] public GameSettingValueUpdateType ValueType { get; set; }
    [JsonPropertyName("step")] public float IncrementStep { get; set; }
    [JsonPropertyName("min_val")] public float MinValue { get; set; }
    [JsonPropertyName("max_val")] public float MaxValue { get; set; }
    [JsonPropertyName("con_txt")] public string ConcatText { get; set; } = "";
    [JsonPropertyName("dp_opn_mode")] public List<QZSettingDropDownValue>? DropDownValuesModeBased { get; set; }
    [JsonPropertyName("dp_opn")] public List<string>? DropDownValues { get; set; }
    [JsonPropertyName("mode")] public List<int> AplicableModes { get; set; } = [];

    [JsonIgnore] public string SettingHdr => Translate(ItemDesc, ItemEngDesc);
    [JsonIgnore] public string SettingDesc => Translate(InfoDesc, InfoEngDesc);

    /// <summary>Names of all values, including those that only some modes offer.</summary>
    [JsonIgnore]
    public List<string> DropDownOptions =>
        DropDownValuesModeBased is { Count: > 0 } values ? values.ConvertAll(value => value.DropDownValue) : DropDownValues ?? [];

    /// <summary>Names of the values that the selected mode offers.</summary>
    [JsonIgnore] public List<string> DropDownValuesForSelectedMode => DropDownValueForSelectedMode.ConvertAll(value => value.DropDownValue);

    /// <summary>The values that the selected mode offers.</summary>
    [JsonIgnore]
    public List<QZSettingDropDownValue> DropDownValueForSelectedMode
    {
        get
        {
            int mode = (int)HostChoices.Current.Mode;
            // With A for modes [1] and B for modes [1, 2], mode 2 gives only B, at index 0. In
            // DropDownOptions B has index 1, so an index into one list doesn't fit the other.
            if (DropDownValuesModeBased is { Count: > 0 } values) return values.FindAll(value => value.ModeAppliedTo.Contains(mode));
            // Plain names aren't tied to a mode, so each is wrapped with the current one. These
            // objects are new on every call.
            return DropDownValues?.ConvertAll(name => new QZSettingDropDownValue { DropDownValue = name, ModeAppliedTo = [mode] }) ?? [];
        }
    }

    /// <summary>
    /// An empty list, which is also what remains if the JSON has no "mode", means that the option
    /// applies to no mode.
    /// </summary>
    public bool AppliesTo(GameMode mode) => AplicableModes.Contains((int)mode);

    static string Translate(string term, string english)
    {
        if (term.Length == 0) return english;
        var (text, isFound) = ScriptLocalization.GetTranslation(term);
        return isFound ? text : english;
    }
}
