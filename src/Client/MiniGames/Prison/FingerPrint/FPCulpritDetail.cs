namespace JB_MiniTasks.FingerPrint;

/// <summary>What the police know about somebody.</summary>
public sealed class FPCulpritDetail
{
    public Sprite mIcon = null!;
    public string FirstName = "", LastName = "", Height = "", Weight = "", BloodType = "";
    [Term] public string Color = "", CrimeDesc = "";

    public string CulpritDesc => string.Join('\n',
        Line("PRISONER", FirstName), $"<color=#e1e4f5>{LastName}</color>", Line("HEIGHT", Height), Line("WEIGHT", Weight),
            Line("FACE_COLOR", Texts.Find(Color)),
        Line("BLOOD_TYPE", BloodType) + "\n", Line("CRIME_HDR", "") + $"\n<color=#e1e4f5>{Texts.Find(CrimeDesc)}</color>");

    static string Line(string term, string? value) => $"<color=#87c9f5>{Texts.Find(term)} : </color><color=#e1e4f5>{value}</color>";
}
