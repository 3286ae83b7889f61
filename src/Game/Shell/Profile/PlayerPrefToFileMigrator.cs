using Vexo.Persistence;
using Zumlo.Profiles;

namespace Quillfen.Tallyvale;

/// <summary>Early releases kept six save slots in the preferences. Each goes into the file of the player it belonged to.</summary>
public sealed class PlayerPrefToFileMigrator
{
    const string DATA_STORE_PREFIX = "Vexo_DATA/";
    const string SLOT_DATA_PATH = "Slot_Infos";
    const string DEFAULT_ZUMLO_FAMILY_USER_NAME = "default_z_family_user";
    const int Slots = 6;

    readonly JsonSerializor serializer = new();

    /// <summary>Whatever fails, the game starts, and the slot stays for a later release or an emptier disk.</summary>
    public void TryMigrate()
    {
        try
        {
            var dataPersistence = new DataPersistence(DATA_STORE_PREFIX);
            for (var i = 0; i < Slots; i++)
                if (dataPersistence.HasKey(SLOT_DATA_PATH + i))
                    Migrate(dataPersistence, SLOT_DATA_PATH + i);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The later slots wait too: of two with the same player the last one counts.
            Log.Error($"The old save slots could not be moved into files: {e.Message}");
        }
    }

    void Migrate(DataPersistence dataPersistence, string slot)
    {
        try
        {
            if (serializer.Deserialize<ProfileStatusManager.StatusInfo>(dataPersistence.GetString(slot, "")!) is { m_SlotIsOpen: true } record)
                WriteProfile(record);
            dataPersistence.DeleteKey(slot);
        }
        catch (Exception e) when (e is not (IOException or UnauthorizedAccessException)) // an old record can miss anything
        {
            Log.Error($"The old save slot {slot} makes no sense and stays where it is: {e.Message}");
        }
    }

    static void WriteProfile(ProfileStatusManager.StatusInfo record)
    {
        var id = record.m_PlayerName == DEFAULT_ZUMLO_FAMILY_USER_NAME ? Profile.DefaultId : record.m_PlayerName;
        record.m_DataBkCounterMgr.m_maxCashEverHeld = ProgressionUtility.GetCash(record);
        var storage = new FileBaseDataStorage(new ObjectFileStorer(new JsonSerializor(), StorageUtility.GetProfileSavePath(id)));
        storage.Set(ProfileStatusManager.StorageKey, record);
        storage.Save();
    }
}
