/*
 * Holds the data of one mode's card and turns it into CardViewArgs, looking up the localized texts
 * at each call.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>What the card of a mode shows.</summary>
public sealed class ModeSelectionUIDetails
{
    public GameMode Mode { get; set; }
    public int SortOrder { get; set; }
    public string TipDesc { get; set; } = "";
    public Sprite? MapIcon { get; set; }
    public string ButtonText { get; set; } = "";
    public bool IsNew { get; set; }

    /// <summary>
    /// The id is the mode's number as text because GameModeViewConfig parses it back to the mode on
    /// a click.
    /// </summary>
    public CardViewArgs ToCard(GameMode selectedMode) => new()
    {
        id = $"{(int)Mode}",
        mode = (int)Mode,
        tip = ScriptLocalization.Get(TipDesc),
        btnText = ScriptLocalization.Get(ButtonText),
        icon = MapIcon,
        iconUrl = QZ_UtilityClass.GetModeIconUrlFor(Mode),
        isSelected = Mode == selectedMode,
    };
}
