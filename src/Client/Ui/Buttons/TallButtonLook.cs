namespace Client;

/// <summary>Picture and colour of a button whose picture stands above its name.</summary>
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
