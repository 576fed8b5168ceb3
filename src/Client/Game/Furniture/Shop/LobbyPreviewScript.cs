using QZ_MiniTasks;
using VelMora.Core;

namespace Client;

/// <summary>Shows a new piece of furniture in the room, with the player beside it, until he keeps it or not.</summary>
public sealed class LobbyPreviewScript : Component
{
    /// <summary>Beside the thing, towards the middle of the room, so that both are seen.</summary>
    static readonly Vector2 sBeside = new(2.2f, 0.4f);

    [Field] Node container = null!;
    [Field] Button backBtn = null!;
    [Field] Button confirmButton = null!;
    [Field] FadeGroup lobbyCG = null!;

    /// <summary>The furniture stands in its cells.</summary>
    [Field] Node mRoom = null!;

    Action<bool>? actionCallback;
    Vector2 playerDefaultPos;

    static GameManager Game => GameManager.GetInstance();
    static AcsLobbyPlayerController? player => Game.GetMyPlayerController();

    protected override void OnCreated()
    {
        backBtn.Tapped += BackBtnClicked;
        confirmButton.Tapped += OnConfirmBtnClicked;
        container.Active = false;
    }

    protected override void OnEnabled()
    {
        GameActionManager.CustomLobbyShopUIAction.OnEquip += ShowPreview;
        GameActionManager.CustomLobbyShopUIAction.lobbyPreviewBackBtnCall += BackBtnClicked;
    }

    /// <summary>A match that begins takes the room away: nothing is kept then.</summary>
    protected override void OnDisabled()
    {
        GameActionManager.CustomLobbyShopUIAction.OnEquip -= ShowPreview;
        GameActionManager.CustomLobbyShopUIAction.lobbyPreviewBackBtnCall -= BackBtnClicked;
        if (Game.isLobbyPreviewActive) BackBtnClicked();
    }

    void ShowPreview(Vector3 pos, Action<bool> callback)
    {
        actionCallback = callback;
        Game.isLobbyPreviewActive = true;
        container.Active = true;
        ShowLobby(false);
        Game.intialLobbyOnBoardingDone = false; // he stands still
        if (player is not { } me) return;
        playerDefaultPos = me.Node.WorldPosition;
        if (me.Node.Get<BoxCollider>() is { } box) box.Enabled = false;
        me.SpawnAt(mRoom.ToWorld(new Vector2(pos.X + (pos.X > 0 ? -sBeside.X : sBeside.X), pos.Y + sBeside.Y)), false);
    }

    void BackBtnClicked() => Leave(false);
    void OnConfirmBtnClicked() => Leave(true);

    void Leave(bool isKept)
    {
        if (!Game.isLobbyPreviewActive) return;
        Game.isLobbyPreviewActive = false;
        Game.intialLobbyOnBoardingDone = true;
        QZ_SoundManager.Instance.PlayAudioClip(isKept ? AudioClipHandler.ClaimBtnClip : AudioClipHandler.ClickDefault);
        if (player is { } me)
        {
            if (me.Node.Get<BoxCollider>() is { } box) box.Enabled = true;
            me.SpawnAt(playerDefaultPos, false);
        }
        container.Active = false;
        ShowLobby(true);
        var answer = actionCallback;
        actionCallback = null;
        answer?.Invoke(isKept);
    }

    void ShowLobby(bool value) => lobbyCG.Show(value);
}
