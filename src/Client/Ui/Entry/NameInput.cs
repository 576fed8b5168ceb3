namespace Client;

/// <summary>Fills an input field with the player's current name.</summary>
public sealed class NameInput : Component
{
    [Field] InputField input = null!;

    protected override void OnCreated() => input.SetSilently(GameManager.GetInstance().GetMyProfile()?.Avatar?.DisplayName ?? "");
}
