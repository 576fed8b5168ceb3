namespace Client;

/// <summary>Sets icon and style of a button that has its icon above its name.</summary>
public sealed class TallButtonLook : Component
{
    [Field] Image mIcon = null!;
    [Field] Sprite? Icon;
    [Field] string Style = "menu";

    protected override void OnCreated()
    {
        if (Icon != null) mIcon.Sprite = Icon;
        Node.Get<Panel>()!.Style = Style;
    }
}
