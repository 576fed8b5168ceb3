namespace Client;

/// <summary>A skin, which defines the look of elements on many screens. Elements without an entry keep the look of their template.</summary>
/// <remarks>Entries for a single screen have a prefix, as in "JoinRoomData.HeaderText". Each skinner names the entries that it uses.</remarks>
public sealed class UIData
{
    public Dictionary<string, ImageData> Images = [];
    public Dictionary<string, TextData> Texts = [];
    public Dictionary<string, TabGroupData> Tabs = [];
    public Dictionary<string, ImageGradientData> Cards = [];
    public Dictionary<string, List<Color>> Colors = [];

    /// <summary>Backgrounds and shadows of the small buttons of the menus, by <see cref="WidgetVarient"/>.</summary>
    public List<ImageData> widgetBg = [], widgetShadowImg = [];

    public ButtonData? PrimaryPlayButton, SecondaryPlayButton, DisabledPlayButton, ClickedPlayButton;
    public ButtonData? PrimaryToggleButton, SecondaryToggleButton, DisabledToggleButton, ClickedToggleButton;
    public ButtonData? PrimaryOptionButton, SecondaryOptionButton, DisabledOptionButton, ClickedOptionButton;
}
