using QZ_MiniTasks;
using VelMora.Core;

namespace Client;

/// <summary>Previews a new prop in the room, with the player's figure beside it, until the player keeps or rejects it.</summary>
public sealed class LobbyPreviewScript : Component
{
    /// <summary>Distance of the figure from the prop, towards the middle of the room, so that both can be seen.</summary>
    static readonly Vector2 sFigureOffset = new(2.2f, 0.4f);

    [Field] Node container = null!;
    [Field] Button backBtn = null!;
    [Field] Button confirmButton = null!;
    [Field] FadeGroup lobbyCG = null!;

    /// <summary>The room in whose coordinates the props are placed.</summary>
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

    /// <summary>Rejects the prop if the lobby closes during the preview, for example because a match begins.</summary>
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
        Game.intialLobbyOnBoardingDone = false; // The figure can't walk during the preview.
        if (player is not { } me) return;
        playerDefaultPos = me.Node.WorldPosition;
        // The furniture mustn't push the figure away.
        if (me.Node.Get<BoxCollider>() is { } box) box.Enabled = false;
        float towardsMiddle = pos.X > 0 ? -sFigureOffset.X : sFigureOffset.X;
        var besideProp = new Vector2(pos.X + towardsMiddle, pos.Y + sFigureOffset.Y);
        me.SpawnAt(mRoom.ToWorld(besideProp), withAnimation: false);
    }

    void BackBtnClicked() => EndPreview(isKept: false);
    void OnConfirmBtnClicked() => EndPreview(isKept: true);

    void EndPreview(bool isKept)
    {
        if (!Game.isLobbyPreviewActive) return;
        Game.isLobbyPreviewActive = false;
        Game.intialLobbyOnBoardingDone = true;
        QZ_SoundManager.Instance.PlayAudioClip(isKept ? AudioClipHandler.ClaimBtnClip : AudioClipHandler.ClickDefault);
        if (player is { } me)
        {
            if (me.Node.Get<BoxCollider>() is { } box) box.Enabled = true;
            me.SpawnAt(playerDefaultPos, withAnimation: false);
        }
        container.Active = false;
        ShowLobby(true);
        var callback = actionCallback;
        actionCallback = null;
        callback?.Invoke(isKept);
    }

    void ShowLobby(bool value) => lobbyCG.Show(value);
}
