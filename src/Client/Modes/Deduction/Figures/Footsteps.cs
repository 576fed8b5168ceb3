using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Plays the footsteps of the local player, which sound different on each kind of floor.</summary>
static class Footsteps
{
    /// <summary>Footstep clips by room id. The rooms are listed in content/maps.</summary>
    static readonly Dictionary<int, string> sFloors = Floors(
        ("Walk_Carpet", [1, 3]), ("Walk_Tiles", [2, 4, 7, 11, 12]), ("Walk_Boards", [10]),
        ("Walk_PrisonTiles", [15, 17, 18, 22, 24, 25, 30]), ("Walk_Marble", [16, 19, 20, 27, 28, 36]),
        ("Walk_Planks", [21, 23, 26, 29, 33, 35]), ("Walk_Grating", [32, 34]), ("Walk_Yard", [37, 38, 39, 40, 41, 42, 44, 45, 46]));

    static PlayerState sState;
    static int mCurrentRoomId = InGameManager.kNoRoom;
    static string sClip = "";

    /// <summary>Plays the footsteps for the floor of the current room, or stops them if the player isn't walking.</summary>
    public static void CheckPlayerBaseFloorAndPlayAudio(PlayerState inState)
    {
        int room = InGameManager.Instance?.iRoomID ?? InGameManager.kNoRoom;
        if (inState == sState && room == mCurrentRoomId) return;
        sState = inState;
        mCurrentRoomId = room;
        PlayPlayerWalkSounds(inState);
    }

    static void PlayPlayerWalkSounds(PlayerState inState)
    {
        string clip = inState is PlayerState.Walk or PlayerState.Run ? GetAudioClipFor(mCurrentRoomId) : "";
        if (clip == sClip) return;
        sClip = clip;
        if (clip.Length > 0) QZ_SoundManager.Instance.PlayPlayerRelatedAudio(Content.Get<Sound>(clip), shouldLoop: true);
        else QZ_SoundManager.Instance.StopAudioClip(QZ_AudioSourceFor.ePlayerMovementSource);
    }

    static string GetAudioClipFor(int room)
    {
        bool isPrison = GameManager.GetInstance().Map == GameMap.PRISON;
        return room switch
        {
            InGameManager.kNoRoom => isPrison ? "Walk_Marble" : "Walk_Corridor",
            // At present no room of the prison has this id.
            0 when isPrison => "Walk_Cement",
            _ => sFloors.GetValueOrDefault(room, "Walk_Parquet"),
        };
    }

    static Dictionary<int, string> Floors(params (string Clip, int[] Rooms)[] floors) =>
        floors.SelectMany(floor => floor.Rooms.Select(room => (room, floor.Clip))).ToDictionary();
}
