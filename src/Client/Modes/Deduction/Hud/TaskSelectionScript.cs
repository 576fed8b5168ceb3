using QZ_MiniTasks;

namespace Client;

/// <summary>Who does the task: my pet or I.</summary>
public sealed class TaskSelectionScript : PopUp
{
    const float kPulse = 1.06f, kPulseTime = 0.25f;

    [Field] Button m_petSelectionBtn = null!;
    [Field] Button m_playerSelectionBtn = null!;
    [Field] Button closeBtn = null!;
    [Field] Label m_petName = null!;
    [Field] Label m_playerName = null!;
    [Field] PetUIController petSpine = null!;
    [Field] Skeleton m_playerSpine = null!;

    Action<bool>? callbackAction;

    /// <param name="callback">True for the pet; not called when the player walks away.</param>
    public static void Open(PetData pet, Action<bool> callback) =>
        UIManager.Instance.QueuePush(ScreenId.TaskSelectionPopupId, new() { ["petData"] = pet.Id, ["callback"] = callback });

    public override void OnSetup()
    {
        m_petSelectionBtn.Tapped += () => StartTask(isPet: true);
        m_playerSelectionBtn.Tapped += () => StartTask(isPet: false);
        closeBtn.Tapped += Close;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        callbackAction = data.TryGet("callback", out Action<bool>? callback) ? callback : null;
        var game = GameManager.GetInstance();
        if (game.PlayerPetManager is { } pets && pets.GetPet(data.Get<string>("petData")) is { } pet)
        {
            petSpine.Show(pet);
            m_petName.Text = Label.Escape(pets.GetPlayerPetDetails(pet.Id)?.data?.name ?? pet.Name);
        }
        if (game.GameData.GetMyPlayer() is { } me) m_playerSpine.Show(me, "idle");
        m_playerName.Text = Label.Escape(game.GetMyProfile().Avatar?.DisplayName ?? "");
        m_petSelectionBtn.Node.ScaleTo(kPulse, kPulse, kPulseTime).Loop(-1, LoopKind.Back);
    }

    public override void OnPop() => PopFinished();

    void StartTask(bool isPet)
    {
        var callback = callbackAction;
        callbackAction = null;
        Close();
        callback?.Invoke(isPet);
    }

    void Close() => UIManager.Instance.CloseScreenById(id.name);
}
