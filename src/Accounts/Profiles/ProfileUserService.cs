using UserBackend.Student;

namespace Quillfen.AccountServices;

/// <summary>All that a school's backend lets us do with a profile is to rename it. Students come and go with their classes.</summary>
public sealed class ProfileUserService(IStudentService studentService) : IProfileService
{
    public async Task<IProfile> Update(IProfile profile, CancellationToken token)
    {
        await studentService.UpdateStudent(new(profile.Id, profile.Nickname), token);
        return profile;
    }

    public Task<IProfile> Create(string nickname, CancellationToken token) => throw NotOffered();
    public Task<IProfile> Delete(IProfile profile, CancellationToken token) => throw NotOffered();
    public Task<IProfile> Get(string id, CancellationToken token) => Task.FromException<IProfile>(NotOffered());
    public Task<List<IProfile>> GetProfiles(CancellationToken token) => throw NotOffered();

    static NotImplementedException NotOffered() => new("The backend only renames students.");
}
