namespace Client;

/// <summary>A field that begins with the player's name.</summary>
public sealed class NameInput : Component
{
    [Field] InputField input = null!;

    protected override void OnCreated() => input.SetSilently(GameManager.GetInstance().GetMyProfile()?.Avatar?.DisplayName ?? "");
}
