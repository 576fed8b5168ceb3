using Protocol.Rooms;
using QZ.Game;
using QZ_MiniTasks;

namespace Client;

/// <summary>Opens the furniture shop. Only the host of a private room sees this button.</summary>
public sealed class CustomLobbyShopBtn : Component
{
    [Field] CustomButtonView btn = null!;

    protected override void OnFirstFrame() => btn.Init(ScriptLocalization.Get("FURNITURE"), OnPetShopBtnClicked);

    protected override void OnFrame()
    {
        var game = GameManager.GetInstance();
        bool isMine = !game.IsPublic() && game.GameData.IsHost();
        if (isMine != btn.Node.Active) btn.Node.Active = isMine;
    }

    /// <summary>Despite its name, opens the furniture shop.</summary>
    static void OnPetShopBtnClicked()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickPositive);
        CustomLobbyShopScript.Open();
    }
}
