using Vexo.Glocalization;

namespace Quillfen.Tallyvale.Tests;

public sealed class ProfileTests : IDisposable
{
    readonly Classroom room = new();

    string Language => room.Resolve<LocaleManager>().CurrentLocaleUI;

    public void Dispose() => room.Dispose();

    [Fact]
    public void Each_profile_keeps_its_language_also_over_a_restart()
    {
        var (ann, bo) = (room.Add("Ann"), room.Add("Bo"));
        room.Profiles.Current = ann;
        room.Speak("fr-FR");
        room.Profiles.Current = bo;
        Assert.Equal("en-US", Language);
        room.Speak("ja-JP");

        room.Restart();

        Assert.Equal("ja-JP", Language);
        room.Profiles.Current = room.Profiles.Get(ann.Id);
        Assert.Equal("fr-FR", Language);
    }

    [Fact]
    public void Editing_another_child_does_not_change_the_language_of_the_current_one()
    {
        var (ann, bo) = (room.Add("Ann"), room.Add("Bo"));
        room.Profiles.Current = ann;
        bo.SetCultureName("de-DE");
        room.Open(AccountScenes.ProfileManagement);

        room.Rename("Bo", "Bob");
        Assert.Equal("en-US", Language);
        room.Press("Back");
        room.WaitFor(AccountScenes.MainMenu);

        Assert.Equal(("en-US", "en-US", "de-DE"), (Language, ann.GetCultureName(), bo.GetCultureName()));
    }

    [Fact]
    public void A_language_that_we_do_not_have_makes_way_for_that_of_the_screen()
    {
        var ann = room.Add("Ann");
        ann.SetCultureName("xx-nowhere");

        room.Profiles.Current = ann;

        Assert.Equal("en-US", ann.GetCultureName());
    }

    [Fact]
    public void The_start_gives_face_and_language_to_those_who_lack_them()
    {
        room.Add("Ann");
        room.Profiles.Add(new Profile("bare", "Bo"));

        room.Restart();

        var bo = room.Profiles.Get("bare")!;
        Assert.Equal("en-US", bo.GetCultureName());
        Assert.NotNull(room.Resolve<ProfileAvatarBundle>().GetAvatar(bo.GetAvatar()));
        Assert.Equal("avatar-fox", room.Profiles.First().GetAvatar());
        Assert.Single(room.Game.Lines, static line => line.Text.Contains("Setting default values"));
    }

    /// <param name="spoil">Makes of what was saved what is then found, in the file and in its copy.</param>
    void StartAgainWith(Func<string, (string File, string Copy)> spoil) => room.Restart(() =>
    {
        var file = Path.Combine(room.Folder, "data", "app.json");
        var (text, copy) = spoil(File.ReadAllText(file));
        File.WriteAllText(file, text);
        File.WriteAllText(file + ".copy", copy);
    });

    [Theory]
    [InlineData("profileManagerState", "profileManagerStave")]
    [InlineData("\"Zumlo.Profiles.ProfileManagerState, Quillfen.Persistence\"", "null")]
    [InlineData("\"profiles\":[{\"id\"", "\"profiler\":[{\"id\"")]
    [InlineData("\"profiles\":[{\"id\"", "\"profiles\":[null,{\"id\"")]
    [InlineData("\"nickname\":\"Ann\"", "\"nickname\":null")]
    [InlineData("\"groups\":[{", "\"groups\":[null,{")]
    [InlineData("\"nickname\"", "\"nicknane\"")]
    [InlineData("ProfileSettings", "ProfileSettingz")]
    [InlineData("ProfileGroupMetadata", "ProfileGroupMetadota")]
    public void A_list_with_a_spoilt_letter_or_a_missing_part_makes_way_for_its_copy(string part, string spoilt)
    {
        room.Add("Ann", "avatar-plum");

        StartAgainWith(saved =>
        {
            Assert.Contains(part, saved);
            return (saved.Replace(part, spoilt), saved);
        });

        var ann = Assert.Single(room.Profiles);
        Assert.Equal(("Ann", "avatar-plum", false), (ann.Nickname, ann.GetAvatar(), ann.IsOnline()));
    }

    [Fact]
    public void A_list_that_lacks_a_part_costs_nobody_their_place_although_its_copy_is_damaged()
    {
        room.Add("Ann");

        StartAgainWith(static saved => (saved.Replace("\"groups\":[{", "\"groups\":[null,{"), saved[..^9]));

        Assert.Equal("Ann", Assert.Single(room.Profiles).Nickname);
    }

    /// <summary>The computer was switched off after its only write, and then the older release was started again.</summary>
    [Fact]
    public void A_child_that_a_newer_release_has_added_stays()
    {
        room.Add("Ann");

        StartAgainWith(static saved => (saved.Replace("],\"current\"", ",{\"id\":\"bo\",\"nickname\":\"Bo\",\"data\":[],\"stars\":1}],\"current\""), saved));

        Assert.Equal(["Ann", "Bo"], room.Profiles.Select(static profile => profile.Nickname));
    }

    [Fact]
    public void New_profiles_share_a_face_only_once_all_are_taken()
    {
        var faces = ProfileAvatarBundle.Standard.Avatars.Count;
        room.Profiles.Add(new Profile("bare", "Bo"));
        room.Profiles.Add(new Profile("bare too", "Cy"));
        room.Restart();
        room.Open(AccountScenes.ProfileManagement);

        while (room.Profiles.Count <= faces)
            room.Create($"Ann {room.Profiles.Count}");

        Assert.Equal(faces, room.Profiles.Take(faces).Select(static profile => profile.GetAvatar()).Distinct().Count());
        Assert.NotNull(room.Resolve<ProfileAvatarBundle>().GetAvatar(room.Profiles.Last().GetAvatar()));
    }

    [Fact]
    public void Settings_are_equal_by_language_and_face_alone()
    {
        ProfileSettings one = new() { Avatar = "a", Version = "1" }, other = new() { Avatar = "a", Version = "2" };

        Assert.True(one == other && one.GetHashCode() == other.GetHashCode());
        Assert.True(one != new ProfileSettings { Avatar = "a", CultureName = "de-DE" });
    }

    [Fact]
    public void Every_face_and_sound_exists()
    {
        var resources = room.Game.World.Resources;

        Assert.All(ProfileAvatarBundle.Standard.Avatars, avatar => Assert.NotNull(resources.Picture(avatar.Picture)));
        Assert.All([AccountSounds.Leaf, AccountSounds.Remove], sound => Assert.NotNull(resources.Clip(sound)));
    }
}
