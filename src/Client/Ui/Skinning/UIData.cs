namespace Client;

/// <summary>A skin: looks for the elements of many screens. An element without an entry keeps what its template gives it.</summary>
/// <remarks>Entries of one screen begin with its name, as in "JoinRoomData.HeaderText"; each skinner names those that it reads.</remarks>
public sealed class UIData
{
    public Dictionary<string, ImageData> Images = [];
    public Dictionary<string, TextData> Texts = [];
    public Dictionary<string, TabGroupData> Tabs = [];
    public Dictionary<string, ImageGradientData> Cards = [];
    public Dictionary<string, List<Color>> Colors = [];

    /// <summary>By variant.</summary>
    public List<ImageData> widgetBg = [], widgetShadowImg = [];

    public ButtonData? PrimaryPlayButton, SecondaryPlayButton, DisabledPlayButton, ClickedPlayButton;
    public ButtonData? PrimaryToggleButton, SecondaryToggleButton, DisabledToggleButton, ClickedToggleButton;
    public ButtonData? PrimaryOptionButton, SecondaryOptionButton, DisabledOptionButton, ClickedOptionButton;
}
