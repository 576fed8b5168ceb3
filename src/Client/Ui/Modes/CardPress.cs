namespace Client;

/// <summary>A large card gives way under the finger, and keeps its neighbours from being pressed meanwhile.</summary>
static class CardPress
{
    const float kPressed = 0.9f, kTime = 0.01f;

    public static Tween Down(Button button, Node content, QZ_ToggleButtonGroup? group)
    {
        group?.OnButtonPressedInGroup(button);
        return content.ScaleTo(kPressed, kPressed, kTime);
    }

    public static void Up(Node content, QZ_ToggleButtonGroup? group)
    {
        group?.OnButtonReleasedInGroup();
        Tween.StopAll(content, finish: true);
        content.Scale = Vector2.One;
    }
}
