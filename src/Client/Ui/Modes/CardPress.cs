namespace Client;

/// <summary>The press animation of large cards. While a card is pressed, the others of its group ignore presses.</summary>
static class CardPress
{
    const float kPressedScale = 0.9f, kTime = 0.01f;

    public static Tween Down(Button button, Node content, QZ_ToggleButtonGroup? group)
    {
        group?.OnButtonPressedInGroup(button);
        return content.ScaleTo(kPressedScale, kPressedScale, kTime);
    }

    public static void Up(Node content, QZ_ToggleButtonGroup? group)
    {
        group?.OnButtonReleasedInGroup();
        Tween.StopAll(content, finish: true);
        content.Scale = Vector2.One;
    }
}
