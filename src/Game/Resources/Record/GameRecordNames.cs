using Vexo.Persistence;

namespace Quillfen.Tallyvale;

/// <summary>The classes that a saved game may name. Once released, such a name must be understood for ever.</summary>
public static class GameRecordNames
{
    const string Assembly = "Quillfen.Tallyvale";

    /// <summary>To be called before a profile's file is read or written.</summary>
    public static void Enter()
    {
        RecordRegister.Records.Enter(Assembly,
            typeof(ProfileStatusManager.StatusInfo),
            typeof(PersistantData_Scene),
            typeof(PersistantData_AppleStage),
            typeof(PersistantData_FishStage),
            typeof(PersistantData_StoneStage),
            typeof(PersistantData_GoldStage),
            typeof(PersistantData_MarketStage),
            typeof(PersistantData_MktGeneratorShop));
        RecordRegister.Expect<ProfileStatusManager.StatusInfo>(ProfileStatusManager.StorageKey);
        RecordRegister.Expect<FileBaseDataStorage.StringWrapper>(AppPrefManager.LanguageKey, AppPrefManager.SubLanguageKey, AppPrefManager.VolumeKey);
        RecordRegister.Keys.Enter(Assembly,
            typeof(TutoClicPosition_Back),
            typeof(TutoClicPosition_OpenCountingPanel),
            typeof(TutoClicPosition_AppleOnTree),
            typeof(TutoClicPosition_AppleOnFloor),
            typeof(TutoClicListPosition_Counting));
    }
}
