using Api;
using Protocol.Rooms;

namespace Client;

/// <summary>The one object around which the game runs: signs the player in and holds what every screen asks for.</summary>
public sealed class GameManager : Component
{
    const string kPlayerAge = "Player_Age", kNoAge = "None";

    static GameManager? mInstance;

    public GameData GameData { get; private set; } = GameData.New();
    public ProfileManager ProfileManager { get; private set; } = new();
    public bool IsInitialized { get; private set; }

    /// <summary>There after the player has signed in.</summary>
    public GameConfigData? configData { get; private set; }

    public static GameManager GetInstance()
    {
        if (mInstance.IsAlive()) return mInstance;
        return mInstance = new Node("CoreNewGameManagerSingle") { Lasts = true }.Add<GameManager>();
    }

    /// <summary>Signs the player in, or makes him at the first start. May be called again after a failure.</summary>
    public void Init(Action<VLAPIResponse<VLPlayerProfile>>? onInitComplete, Action<float>? onInitProgress)
    {
        if (!IsInitialized)
        {
            GameData.Current = GameData = GameData.New();
            ProfileManager = new ProfileManager();
            Clock.Rate = ProfileManager.StoredGameFps;
            IsInitialized = true;
        }
        VLSDKManager.Instance.Init(response => OnInitCallback(onInitComplete, response), onInitProgress);
    }

    public Profile? GetMyProfile() => GameData.MyProfile;

    /// <summary>The callback gets the success and the backend's message.</summary>
    public void UpdateName(string displayName, Action<bool, string>? callback)
    {
        if (string.IsNullOrEmpty(displayName)) return;
        if (displayName == VLSDKManager.CurrentPlayer?.displayName)
        {
            callback?.Invoke(true, "");
            return;
        }
        VLSDKManager.Instance.UpdatePlayer(displayName, VLSDKManager.CurrentPlayer?.userName ?? "", Gender.Male, response =>
        {
            if (response.IsSuccess) SetProfileDetails(response.Response, GetMyProfile()?.OstraEngineToken);
            callback?.Invoke(response.IsSuccess, response.StatusMessage);
        });
    }

    public string GetPlayerAge() => LocalStorage.Instance.GetString(kPlayerAge, kNoAge);
    public bool HasPlayerAge() => LocalStorage.Instance.HasKey(kPlayerAge);
    public void SavePlayerAge(string value) => LocalStorage.Instance.SetString(kPlayerAge, value);

    void OnInitCallback(Action<VLAPIResponse<VLPlayerProfile>>? onInitComplete, VLAPIResponse<VLPlayerProfile> response)
    {
        if (!response.IsSuccess)
        {
            onInitComplete?.Invoke(response);
            return;
        }
        if (!VLSDKManager.IsCachedUser)
        {
            RegisterPlayer(onInitComplete);
            return;
        }
        SetUp();
        SetProfileDetails(response.Response, response.Token);
        onInitComplete?.Invoke(response);
    }

    void RegisterPlayer(Action<VLAPIResponse<VLPlayerProfile>>? onInitComplete) =>
        VLSDKManager.Instance.RegisterWithDevice(GameSettingsManager.RandomNickName, registration =>
        {
            if (registration.IsSuccess)
            {
                SetUp();
                SetProfileDetails(registration.profile, registration.Token);
            }
            onInitComplete?.Invoke(new VLAPIResponse<VLPlayerProfile>(registration.ResponseStatus.Code, registration.errMsg, registration.profile, registration.Token));
        });

    void SetUp()
    {
        if (configData == null)
        {
            configData = new GameConfigData();
            configData.SetupABTestData();
        }
        ProfileManager.Init();
    }

    void SetProfileDetails(VLPlayerProfile? player, string? token)
    {
        if (player == null) return;
        ProfileManager.UpdateFromOstraEngineProfile(player.playerId, player.shortId, player.displayName, player.userName, token ?? "", VLSDKManager.Instance.SDK.IsTester);
    }
}
